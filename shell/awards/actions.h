#pragma once

#include <string>
#include <string_view>

#include "common/SharedNames.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct HoldAward {  // by its name for the console: "AwardSampler"
  static constexpr std::string_view type = "HoldAward";
  std::string name;
};

}  // namespace shell::actions
