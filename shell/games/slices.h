#pragma once

#include "common/SharedNames.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/games/Place.h"
#include "shell/games/Sorts.h"

SHARED_NAMES(shell)

namespace shell::slices {
extern const kelta::Slice<immo::Map<PlaceId, Shared<Place>>> Places;  // null: nothing is known yet
extern const kelta::Slice<shell::Sorts> Sorts;
}  // namespace shell::slices
