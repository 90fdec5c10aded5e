#pragma once

#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "common/games/PlaceInfoModel.h"

class Networking;

using PlaceInfoList = std::vector<Shared<PlaceInfoModel>>;

namespace requests {
Promise<PlaceInfoList> GamesMultigetPlaceDetails(const Networking& networking, std::vector<PlaceId> placeIds);
}
