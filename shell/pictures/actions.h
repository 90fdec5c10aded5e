#pragma once

#include <string>
#include <string_view>

#include "common/SharedNames.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetPicture {
  static constexpr std::string_view type = "SetPicture";
  std::string key, address;
};

}  // namespace shell::actions
