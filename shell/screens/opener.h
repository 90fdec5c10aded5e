#pragma once

#include "base/Callback.h"
#include "shell/screens/Route.h"

namespace shell {

Callback<void()> opener(Route route);  // for a button that opens a screen; while rendering

}  // namespace shell
