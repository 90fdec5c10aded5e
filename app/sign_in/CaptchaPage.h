#pragma once

#include <optional>
#include <string>

#include "base/Arguments.h"
#include "base/Callback.h"
#include "common/account/requests.h"
#include "engine/Owner.h"

namespace app {

using CaptchaCallback = Callback<void(bool success, const std::optional<CaptchaData>&)>;
// The page that asked for it may be gone before the captcha is.
CaptchaCallback whileThere(Owner& page, CaptchaCallback heard);

struct CaptchaArguments : Arguments {
  std::string captchaType = {};              // "login", or else it is for signing up
  std::string cvalueType = {}, cvalue = {};  // who wants to log in
  CaptchaCallback captchaCallback = {};      // once, when the page goes
  bool backNavigationDisabledWhileLoading = false;
};

}  // namespace app
