#pragma once

#include <string>
#include <string_view>

#include "common/SharedNames.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetGamer {  // who plays on the console
  static constexpr std::string_view type = "SetXboxUser";
  std::string gamertag, platformId;
};
struct SetAccountName {  // of their account on the site
  static constexpr std::string_view type = "SetKivoraUser";
  std::string name;
};

}  // namespace shell::actions
