#pragma once

#include <string>

#include "common/thumbnails/Thumbnail.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

namespace slices {
extern const kelta::Slice<immo::Map<UniverseId, Shared<Thumbnail>>> GameIcons;
extern const kelta::Slice<immo::Map<UniverseId, std::string>> GameThumbnails;
}  // namespace slices

std::string iconOfGame(const kelta::State& state, const UniverseId& id);  // of either kind; "" while there is none
