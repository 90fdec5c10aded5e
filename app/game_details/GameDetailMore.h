#pragma once

#include <string>

#include "base/Arguments.h"
#include "common/Ids.h"
#include "engine/Values.h"

namespace app {

struct GameDetailMoreArguments : Arguments {  // of the menu above the action bar
  UniverseId universeId = {};
  Vector2 corner = {};  // its lower left one, on the screen
  double width = 0;
  std::string themeName = {};
};

}  // namespace app
