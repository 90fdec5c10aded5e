#pragma once

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/screens/Route.h"

SHARED_NAMES(shell)

namespace shell {

namespace slices {
extern const kelta::Slice<OpenScreens> Screens;
extern const kelta::Slice<shell::HubTab> HubTab;  // the open one
}  // namespace slices

bool isOpen(const kelta::State& state, Screen screen);  // whether it is on top or not

}  // namespace shell
