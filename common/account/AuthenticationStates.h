#pragma once

#include <string_view>

#include "base/Enumeration.h"

// Numbers that the authentication services answer with.
enum class LoginErrorCodes {
  IncorrectCValueOrPassword = 1,
  Captcha,
  CValueAndPasswordRequired,
  AccountLocked,
  SocialNetworkLoginRequired,
  AccountIssue,
  TooManyAttempts,
  CTypeNotSupported,
  MoreThanOneUsername,
  AccountNotVerified,
  ServiceUnavailable,
  AlreadyLoggedIn
};
enum class SignUpErrorCodes {
  TokenValidationFailed = 0,
  RequestEmpty,
  Captcha,
  InvalidBirthdate = 10,
  InvalidUsername,
  UsernameAlreadyTaken,
  InvalidPassword,
  UsernameAndPasswordTheSame,
  PasswordTooSimple,
  BundleIdNotValid
};
enum class SignUpV2ErrorCodes {
  TokenValidationFailed = 0,
  Captcha = 2,
  TooManyAttempts,
  InvalidBirthdate,
  InvalidUsername,
  UsernameAlreadyTaken,
  InvalidPassword,
  UsernameAndPasswordTheSame,
  PasswordTooSimple,
  InvalidEmail,
  InvalidAsset
};
enum class TwoStepErrorCodes {
  TokenValidationFailed = 0,
  UserInvalid,
  FeatureNotEnabled,
  TooManyAttempts,
  AccountIssue,
  InvalidTicket,
  InvalidCode,
  ActionUnsupported
};

// The verification service sends its codes as texts.
namespace VerificationChallengeError {
inline constexpr std::string_view TooManyAttempts = "2", InvalidEmail = "5", InvalidPhoneNumber = "6", EmailInUse = "7",
                                  PhoneNumberAlreadyLinked = "8", CaptchaRequired = "18";
}
namespace VerificationVoucherError {
inline constexpr std::string_view InvalidCode = "11", FloodcheckTriggered = "2";
}

ENUMERATION(LoginStatus, UNKNOWN, LOGGED_OUT, LOGGED_IN);
ENUMERATION(InputValidity, Unvalidated, Valid, Invalid);
ENUMERATION(IssueCondition, Hidden, Problematic, Resolved);
ENUMERATION(PasswordIssue, UsernameMatch, Length, Simple);
ENUMERATION(UsernameIssue, None, ContainsSpaces, ContainsInvalidCharacter, LengthTooShortOrTooLong, AlreadyInUse,
            BoundingUnderscore, MultipleUnderscores, Inappropriate, ContainsPII);
ENUMERATION(UsernameValidationContext, Unknown, Signup, UsernameChange);
ENUMERATION(UserGender, Unknown, Male, Female);
ENUMERATION(VerificationDeliveryType, Sms, Email);

// How a web page's message tells of a captcha: `moduleID`, `functionName` and the inner `params`' `feature`.
namespace JavascriptHybrid {
namespace Module {
inline constexpr std::string_view Navigation = "Navigation";
}
namespace Function {
inline constexpr std::string_view navigateToFeature = "navigateToFeature";
}
namespace Feature {
inline constexpr std::string_view CaptchaSuccess = "CaptchaSuccess", CaptchaShown = "CaptchaShown";
}
}  // namespace JavascriptHybrid
