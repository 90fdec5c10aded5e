#pragma once

#include "base/Arguments.h"
#include "common/games/Game.h"
#include "engine/Values.h"

namespace app {

struct PlacesListArguments : Arguments {  // of the menu with the friends who play a game
  Shared<Game> game = {};
  Vector2 anchorSpaceSize = {}, anchorSpacePosition = {};  // the tile that was tapped
};

}  // namespace app
