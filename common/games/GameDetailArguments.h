#pragma once

#include <string>

#include "base/Arguments.h"
#include "base/Callback.h"

struct GameDetailArguments : Arguments {  // of a game's page
  std::string source = {};                // where it was opened
  int index = 0;                          // there, counted from 1
  Callback<void()> onClose = {};
  std::string referralSource = {};
};
