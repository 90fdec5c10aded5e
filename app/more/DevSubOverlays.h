#pragma once

#include "base/Arguments.h"
#include "common/account/DevSub.h"
#include "engine/Values.h"

namespace app {

struct DevSubMoreArguments : Arguments {  // of the menu that ends or renews a subscription
  DevSub devSub = {};
  Rect anchor = {};  // what was tapped, on the screen
};

struct DevSubConfirmCancelArguments : Arguments {  // of the question before it ends
  DevSub devSub = {};
};

}  // namespace app
