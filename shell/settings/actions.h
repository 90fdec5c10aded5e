#pragma once

#include <optional>
#include <string_view>

#include "common/SharedNames.h"
#include "shell/settings/GameplaySettings.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetCrossPlay {  // nothing: it is asked for, like the privileges
  static constexpr std::string_view type = "SetCrossPlay";
  std::optional<bool> isOn;
};
struct SetPrivileges {
  static constexpr std::string_view type = "SetPrivileges";
  std::optional<Privileges> privileges;
};

}  // namespace shell::actions
