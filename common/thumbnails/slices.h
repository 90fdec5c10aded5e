#pragma once

#include <string>

#include "common/thumbnails/Thumbnail.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

namespace slices {
extern const kelta::Slice<immo::Map<UniverseId, Shared<Thumbnail>>> GameIcons;
extern const kelta::Slice<immo::Map<UniverseId, std::string>> GameThumbnails;
}  // namespace slices
