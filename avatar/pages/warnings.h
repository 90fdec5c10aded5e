#pragma once

#include "common/SharedNames.h"
#include "packages/kelta/State.h"

SHARED_NAMES(avatar)

// Texts' keys, or null where there is nothing to say.
namespace avatar {

// What an R6 figure cannot do on the open tab of the running editor.
const char* limitOfR6(const kelta::State& state);

// For a banner over the classic editor: no connection, or else such a limit.
const char* warningOf(const kelta::State& state);

}  // namespace avatar
