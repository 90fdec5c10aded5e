#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "base/Promise.h"
#include "common/SharedNames.h"
#include "common/account/requests.h"

SHARED_NAMES(app)

namespace kelta {
class Store;
}

namespace app::thunks {

void SignUpRedirectToLandingPage(kelta::Store& store);  // whatever page of the sign-up one is on

// Makes the account and signs its owner in. False: a captcha has opened, and calls back when it goes. Whatever else
// goes wrong is told by a toast, and fails.
enum class SignUpRoad { InSteps, OnOnePage };
struct SignUpAttempt {
  NewAccount account;
  SignUpRoad road = SignUpRoad::InSteps;
  std::optional<CaptchaData> captcha = {};
  Callback<void(bool success, const std::optional<CaptchaData>&)> onCaptcha = {};
};
Promise<bool> SignUp(kelta::Store& store, const Networking& networking, SignUpAttempt attempt);

}  // namespace app::thunks
