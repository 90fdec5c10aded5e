#pragma once

#include <optional>
#include <string_view>

#include "common/account/AuthenticationStates.h"

namespace app {

// How signing in and signing up end, as the platform's counters name it.
namespace AppLoginCounterNames {
inline constexpr std::string_view Success = "AppLogin-Success", Failure = "AppLogin-Failure",
                                  FailureTimeout = "AppLogin-Failure-0-Timeout",
                                  FailureBadRequest = "AppLogin-Failure-400-BadRequest",
                                  FailureTwoStepVerification = "AppLogin-Failure-403-TwoStepVerification",
                                  FailureCredentials = "AppLogin-Failure-403-Credentials",
                                  FailureCaptcha = "AppLogin-Failure-403-Captcha",
                                  FailurePasswordReset = "AppLogin-Failure-403-PasswordReset",
                                  FailureNotFound = "AppLogin-Failure-404-NotFound",
                                  FailureThrottled = "AppLogin-Failure-429-Throttled",
                                  FailureInternalServerError = "AppLogin-Failure-500-InternalServerError",
                                  FailureUnknownError = "AppLogin-Failure-UnknownError";
}
namespace AppSignupCounterNames {
inline constexpr std::string_view Success = "AppSignup-Success", Failure = "AppSignup-Failure",
                                  FailureBadRequest = "AppSignup-Failure-400-BadRequest",
                                  FailureTokenValidationFailed = "AppSignup-Failure-403-TokenValidationFailed",
                                  FailureBirthdayInvalid = "AppSignup-Failure-403-BirthdayInvalid",
                                  FailurePasswordInvalid = "AppSignup-Failure-403-PasswordInvalid",
                                  FailureUsernameInvalid = "AppSignup-Failure-403-UsernameInvalid",
                                  FailureUsernameTaken = "AppSignup-Failure-403-UsernameTaken",
                                  FailureCaptcha = "AppSignup-Failure-403-Captcha",
                                  FailurePasswordMatchesUsername = "AppSignup-Failure-403-PasswordMatchesUsername",
                                  FailurePasswordTooSimple = "AppSignup-Failure-403-PasswordTooSimple",
                                  FailureBundleIdNotValid = "AppSignup-Failure-403-BundleIdNotValid",
                                  FailureNotFound = "AppSignup-Failure-404-NotFound",
                                  FailureThrottled = "AppSignup-Failure-429-Throttled",
                                  FailureInternalServerError = "AppSignup-Failure-500-InternalServerError",
                                  FailureUnknownError = "AppSignup-Failure-UnknownError";
}

// Counts a failed log-in beside `Failure`. The status is that of a server's answer.
std::string_view counterOfFailedLogin(LoginErrorCodes errorCode, std::optional<int> status);
// The same for a sign-up, whose two services have numbers of their own.
std::string_view counterOfFailedSignUp(SignUpErrorCodes errorCode, std::optional<int> status);
std::string_view counterOfFailedSignUp(SignUpV2ErrorCodes errorCode, std::optional<int> status);

// Marked with the phone platform. What goes wrong here leaves no trace.
void reportEphemeralCounter(std::string_view counterName, double amount = 1);

}  // namespace app
