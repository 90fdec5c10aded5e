#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/PlaceInfoModel.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

template <class Id>
using PlaceInfoMap = immo::Map<Id, Shared<PlaceInfoModel>>;

namespace slices {
extern const kelta::Slice<PlaceInfoMap<UniverseId>> UniversePlaceInfos;
extern const kelta::Slice<PlaceInfoMap<PlaceId>> PlaceInfos;  // of the chat
}  // namespace slices
