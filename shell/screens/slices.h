#pragma once

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/screens/Route.h"

SHARED_NAMES(shell)

namespace shell::slices {
extern const kelta::Slice<OpenScreens> Screens;
extern const kelta::Slice<shell::HubTab> HubTab;  // the open one
}  // namespace shell::slices
