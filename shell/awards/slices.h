#pragma once

#include <set>
#include <string>

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

SHARED_NAMES(shell)

namespace shell {

namespace slices {
extern const kelta::Slice<std::set<std::string>> Awards;  // that the signed-in user holds, as far as the shell knows
}

bool allGamesUnlocked(const kelta::State& store);  // whoever has played five sees those that people have made

}  // namespace shell
