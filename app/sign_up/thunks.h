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

// Makes the account of what the store's SignUpInfo holds, and signs its owner in. False: a captcha has opened, and
// calls back when it goes. Whatever else goes wrong is told by a toast, and fails.
Promise<bool> SignUp(kelta::Store& store, const Networking& networking, std::string password,
                     std::optional<CaptchaData> captcha,
                     Callback<void(bool success, const std::optional<CaptchaData>&)> onCaptcha);

}  // namespace app::thunks
