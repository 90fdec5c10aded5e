#pragma once

#include "base/Arguments.h"
#include "common/users/User.h"
#include "engine/Values.h"

namespace app {

struct PeopleListArguments : Arguments {  // of the menu with what one can do with a friend
  Shared<User> user = {};
  int positionIndex = 0;  // of the tile, as the reports count
  Rect anchor = {};       // the tile that was tapped, on the screen
};

}  // namespace app
