#pragma once

#include <optional>
#include <string>

#include "base/Arguments.h"
#include "base/Callback.h"
#include "common/account/requests.h"

namespace app {

struct CaptchaArguments : Arguments {
  std::string captchaType = {};              // "login", or else it is for signing up
  std::string cvalueType = {}, cvalue = {};  // who wants to log in
  Callback<void(bool success, const std::optional<CaptchaData>&)> captchaCallback = {};  // once, when the page goes
  bool backNavigationDisabledWhileLoading = false;
};

}  // namespace app
