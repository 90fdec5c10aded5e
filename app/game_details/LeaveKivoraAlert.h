#pragma once

#include <string>

#include "base/Arguments.h"
#include "base/Callback.h"

namespace app {

struct LeaveKivoraArguments : Arguments {  // of the question before another site is opened
  Callback<void()> continueFunc = {};
  std::string themeName = {};
};

}  // namespace app
