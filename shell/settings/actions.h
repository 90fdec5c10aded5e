#pragma once

#include <optional>
#include <string_view>

#include "common/SharedNames.h"
#include "shell/settings/GameplaySettings.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetCrossPlay {
  static constexpr std::string_view type = "SetCrossPlay";
  bool isOn = false;
};
struct SetPrivileges {  // nothing: they are asked for
  static constexpr std::string_view type = "SetPrivileges";
  std::optional<Privileges> privileges;
};

}  // namespace shell::actions
