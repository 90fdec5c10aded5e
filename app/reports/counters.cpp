#include "app/reports/counters.h"

#include <map>

#include "common/http/StatusCodes.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

namespace {

std::string_view markOf(engine::Platform platform) {
  if (platform == engine::Platform::Android) return "Android-";
  return platform == engine::Platform::IOS ? "iOS-" : "";
}

}  // namespace

std::string_view counterOfFailedLogin(LoginErrorCodes errorCode, std::optional<int> status) {
  using namespace AppLoginCounterNames;
  switch (errorCode) {
    case LoginErrorCodes::Captcha: return FailureCaptcha;
    case LoginErrorCodes::IncorrectCValueOrPassword: return FailureCredentials;
    case LoginErrorCodes::AccountLocked: return FailurePasswordReset;
    case LoginErrorCodes::CTypeNotSupported:
    case LoginErrorCodes::CValueAndPasswordRequired: return FailureBadRequest;
    default: break;
  }
  switch (status.value_or(StatusCodes::UNKNOWN_ERROR)) {
    case StatusCodes::TOO_MANY_REQUESTS: return FailureThrottled;
    case StatusCodes::REQUEST_TIMEOUT: return FailureTimeout;
    case StatusCodes::BAD_REQUEST: return FailureBadRequest;
    case StatusCodes::NOT_FOUND: return FailureNotFound;
    case StatusCodes::INTERNAL_SERVER_ERROR: return FailureInternalServerError;
    default: return FailureUnknownError;
  }
}

std::string_view counterOfFailedSignUp(SignUpErrorCodes errorCode, std::optional<int> status) {
  using namespace AppSignupCounterNames;
  using enum SignUpErrorCodes;
  if (status == StatusCodes::FORBIDDEN) {
    switch (errorCode) {
      case TokenValidationFailed: return FailureTokenValidationFailed;
      case Captcha: return FailureCaptcha;
      case InvalidBirthdate: return FailureBirthdayInvalid;
      case InvalidUsername: return FailureUsernameInvalid;
      case UsernameAlreadyTaken: return FailureUsernameTaken;
      case InvalidPassword: return FailurePasswordInvalid;
      case UsernameAndPasswordTheSame: return FailurePasswordMatchesUsername;
      case PasswordTooSimple: return FailurePasswordTooSimple;
      case BundleIdNotValid: return FailureBundleIdNotValid;
      case RequestEmpty: break;
    }
  }
  switch (status.value_or(StatusCodes::UNKNOWN_ERROR)) {
    case StatusCodes::TOO_MANY_REQUESTS: return FailureThrottled;
    case StatusCodes::BAD_REQUEST: return FailureBadRequest;
    case StatusCodes::NOT_FOUND: return FailureNotFound;
    case StatusCodes::INTERNAL_SERVER_ERROR: return FailureInternalServerError;
    default: return FailureUnknownError;
  }
}

std::string_view counterOfFailedSignUp(SignUpV2ErrorCodes errorCode, std::optional<int> status) {
  using From = SignUpV2ErrorCodes;
  using To = SignUpErrorCodes;
  static const std::map<From, To> SAME = {{From::TokenValidationFailed, To::TokenValidationFailed},
                                          {From::Captcha, To::Captcha},
                                          {From::InvalidBirthdate, To::InvalidBirthdate},
                                          {From::InvalidUsername, To::InvalidUsername},
                                          {From::UsernameAlreadyTaken, To::UsernameAlreadyTaken},
                                          {From::InvalidPassword, To::InvalidPassword},
                                          {From::UsernameAndPasswordTheSame, To::UsernameAndPasswordTheSame},
                                          {From::PasswordTooSimple, To::PasswordTooSimple}};
  const auto found = SAME.find(errorCode);
  return counterOfFailedSignUp(found == SAME.end() ? To::RequestEmpty : found->second, status);
}

void reportEphemeralCounter(std::string_view counterName, double amount) {
  try {
    engine::Host& host = engine::current().host();
    host.analytics.counter(std::string(markOf(host.device.platform())).append(counterName), amount);
  } catch (const std::exception&) {
  }
}

}  // namespace app
