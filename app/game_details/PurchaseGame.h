#pragma once

#include <string>

#include "base/Arguments.h"
#include "common/games/Game.h"

namespace app {

struct PurchaseGameArguments : Arguments {  // of the question whether to pay for a game
  std::string gameName = {};
  GameProductInfo product = {};
  std::string themeName = {};
};

struct PurchaseGameTokkaShortfallArguments : Arguments {  // of the one whether to get more of the currency
  std::string gameName = {};
  double tokkaShortfall = 0;
  std::string themeName = {};
};

}  // namespace app
