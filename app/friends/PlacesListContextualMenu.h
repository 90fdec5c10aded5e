#pragma once

#include "base/Arguments.h"
#include "common/games/GameSort.h"
#include "engine/Values.h"

namespace kelta {
class Store;
}

namespace app {

struct PlacesListArguments : Arguments {  // of the menu with the friends who play a game
  GameSortEntry game = {};
  Rect anchor = {};  // the tile that was tapped, on the screen
};

void openPlacesList(kelta::Store& store, GameSortEntry game, Rect anchor);

}  // namespace app
