#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "base/Promise.h"
#include "common/SharedNames.h"
#include "common/account/requests.h"
#include "common/navigation/AppPage.h"

SHARED_NAMES(app)

namespace kelta {
class Store;
}

namespace app {

struct SignUpFailure : Failure {
  explicit SignUpFailure(AppPage step) : Failure("The sign-up failed"), page(step) {}
  AppPage page;  // the step that asked for what the site refused; None: it refused none of it
};

namespace thunks {

void SignUpRedirectToLandingPage(kelta::Store& store);  // whatever page of the sign-up one is on

// Makes the account and signs its owner in, or only does the latter when the account is there since a request whose
// answer was lost. False: a captcha has opened, and calls back when it goes. Whatever else goes wrong is told by a
// toast, leads back to the step where it can be mended, and fails with a SignUpFailure.
enum class SignUpRoad { InSteps, OnOnePage };
struct SignUpAttempt {
  NewAccount account;
  SignUpRoad road = SignUpRoad::InSteps;
  std::optional<CaptchaData> captcha = {};
  Callback<void(bool success, const std::optional<CaptchaData>&)> onCaptcha = {};
};
Promise<bool> SignUp(kelta::Store& store, const Networking& networking, SignUpAttempt attempt);

}  // namespace thunks

}  // namespace app
