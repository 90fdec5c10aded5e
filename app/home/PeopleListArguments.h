#pragma once

#include "base/Arguments.h"
#include "base/Shared.h"
#include "common/users/User.h"
#include "engine/Values.h"

namespace app {

struct PeopleListArguments : Arguments {  // of the menu with what one can do with a friend
  Shared<User> user = {};
  int positionIndex = 0;                                   // of the tile, as the reports count
  Vector2 anchorSpaceSize = {}, anchorSpacePosition = {};  // the tile that was tapped
};

}  // namespace app
