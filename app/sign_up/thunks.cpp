#include "app/sign_up/thunks.h"

#include "app/reports/counters.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_in/thunks.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/thunks.h"
#include "common/toasts/thunks.h"
#include "packages/kelta/Store.h"

namespace app {

void thunks::SignUpRedirectToLandingPage(kelta::Store& store) {
  ResetNavigationHistory(store, {makeRoute({{.name = AppPage::Landing}})});
}

Promise<bool> thunks::SignUp(kelta::Store& store, const Networking& networking, std::string password,
                             std::optional<CaptchaData> captcha,
                             Callback<void(bool success, const std::optional<CaptchaData>&)> onCaptcha) {
  const SignUpInfo info = store.state()[slices::SignUpInfo];
  UserId userId;
  try {
    userId = co_await requests::SignUp(networking,
                                       NewAccount{.username = info.SignUpUsername,
                                                  .password = std::move(password),
                                                  .birthday = info.SignUpBirthday.value_or(Birthday()),
                                                  .bundleId = info.SignUpSelectedBundleId},
                                       std::move(captcha));
  } catch (const RequestFailure& failure) {
    if (failure.ServiceError() != static_cast<int>(SignUpErrorCodes::Captcha)) {
      reportEphemeralCounter(AppSignupCounterNames::Failure);
      SetNetworkingErrorToast(store, failure);
      throw;
    }
    CaptchaArguments arguments;
    arguments.captchaType = "signup";
    arguments.captchaCallback = std::move(onCaptcha);
    arguments.backNavigationDisabledWhileLoading = true;
    NavigateDown(store, {.name = AppPage::CaptchaNative, .extraProps = share(std::move(arguments))}, true);
    co_return false;
  }
  reportEphemeralCounter(AppSignupCounterNames::Success);
  co_await Arrive(store, userId, info.SignUpUsername);
  (void)LaunchAppParallel(store);
  co_return true;
}

}  // namespace app
