#pragma once

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/settings/GameplaySettings.h"

SHARED_NAMES(shell)

namespace shell::slices {
extern const kelta::Slice<shell::GameplaySettings> GameplaySettings;
}  // namespace shell::slices
