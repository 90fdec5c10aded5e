#pragma once

#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "common/games/requests.h"

class Networking;
namespace kelta {
class Store;
}

namespace thunks {

// Stores the places by game and begins to fetch the games' pictures. Without ids it does nothing.
Promise<PlaceInfoList> ApiFetchGamesDataByPlaceIds(kelta::Store& store, const Networking& networking,
                                                   std::vector<PlaceId> placeIds);
Promise<PlaceInfoList> ApiFetchPlaceInfos(kelta::Store& store, const Networking& networking,
                                          std::vector<PlaceId> placeIds);  // for the chat

}  // namespace thunks
