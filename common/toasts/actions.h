#pragma once

#include <string_view>

#include "base/Shared.h"
#include "common/toasts/ToastMessage.h"

namespace actions {

struct SetCurrentToastMessage {
  static constexpr std::string_view type = "SetCurrentToastMessage";
  Shared<ToastMessage> toastMessage;
};
struct RemoveCurrentToastMessage {
  static constexpr std::string_view type = "RemoveCurrentToastMessage";
};

}  // namespace actions
