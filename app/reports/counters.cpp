#include "app/reports/counters.h"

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

void reportEphemeralCounter(std::string_view counterName, double amount) {
  try {
    engine::Host& host = engine::current().host();
    host.analytics.counter(std::string(markOf(host.device.platform())).append(counterName), amount);
  } catch (const std::exception&) {
  }
}

}  // namespace app
