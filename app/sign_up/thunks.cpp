#include "app/sign_up/thunks.h"

#include "app/reports/counters.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_in/thunks.h"
#include "common/http/Networking.h"
#include "common/navigation/thunks.h"
#include "common/toasts/thunks.h"
#include "packages/kelta/Store.h"

namespace app {

using thunks::SignUpRoad;

namespace {

void countFailure(SignUpRoad road, int error, std::optional<int> status) {
  reportEphemeralCounter(AppSignupCounterNames::Failure);
  reportEphemeralCounter(road == SignUpRoad::InSteps
                             ? counterOfFailedSignUp(static_cast<SignUpErrorCodes>(error), status)
                             : counterOfFailedSignUp(static_cast<SignUpV2ErrorCodes>(error), status));
}

}  // namespace

void thunks::SignUpRedirectToLandingPage(kelta::Store& store) {
  ResetNavigationHistory(store, {makeRoute({{.name = AppPage::Landing}})});
}

Promise<bool> thunks::SignUp(kelta::Store& store, const Networking& networking, SignUpAttempt attempt) {
  const auto request = attempt.road == SignUpRoad::InSteps ? requests::SignUp : requests::SignUpV2;
  const std::string name = attempt.account.username;
  UserId userId;
  try {
    userId = co_await request(networking, std::move(attempt.account), std::move(attempt.captcha));
  } catch (const Failure& failure) {
    static_assert(static_cast<int>(SignUpErrorCodes::Captcha) == static_cast<int>(SignUpV2ErrorCodes::Captcha));
    const auto* const refusal = dynamic_cast<const RequestFailure*>(&failure);
    const int error = refusal ? refusal->ServiceError().value_or(-1) : -1;
    countFailure(attempt.road, error, refusal ? refusal->StatusCode : std::nullopt);
    if (error != static_cast<int>(SignUpErrorCodes::Captcha)) {
      SetNetworkingErrorToast(store, failure);
      throw;
    }
    CaptchaArguments arguments;
    arguments.captchaType = "signup";
    arguments.captchaCallback = std::move(attempt.onCaptcha);
    arguments.backNavigationDisabledWhileLoading = true;
    NavigateDown(store, {.name = AppPage::CaptchaNative, .extraProps = share(std::move(arguments))}, true);
    co_return false;
  }
  reportEphemeralCounter(AppSignupCounterNames::Success);
  co_await Arrive(store, userId, name);
  (void)LaunchAppParallel(store);
  co_return true;
}

}  // namespace app
