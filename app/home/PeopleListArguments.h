#pragma once

#include "base/Arguments.h"
#include "base/Callback.h"
#include "base/Shared.h"
#include "common/users/User.h"
#include "engine/Values.h"

namespace app {

struct PeopleListArguments : Arguments {  // of the menu with what one can do with a friend
  Shared<User> user = {};
  int positionIndex = 0;  // in the row, counted from 1
  Callback<void()> onOpen = {}, onClose = {};
  Vector2 anchorSpaceSize = {}, anchorSpacePosition = {};  // the tile that was tapped
};

}  // namespace app
