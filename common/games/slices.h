#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/PlaceInfoModel.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

using PlaceInfoMap = immo::Map<std::string, Shared<PlaceInfoModel>>;

namespace slices {
extern const kelta::Slice<PlaceInfoMap> UniversePlaceInfos;  // by the game's universe id
extern const kelta::Slice<PlaceInfoMap> PlaceInfos;          // of the chat, by place id
}  // namespace slices
