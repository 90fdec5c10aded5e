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

// Sorts and what they hold. Each ends in the store and rejects when its request fails; what was there stays.
Promise<Done> ApiFetchSortTokens(kelta::Store& store, const Networking& networking,
                                 Constants::GameSortGroups sortCategory);  // the sorts of a group, with new tokens
Promise<Done> RefreshExpiringSortTokens(kelta::Store& store, const Networking& networking,
                                        std::vector<Constants::GameSortGroups> sortCategories);
struct SortPage {
  int startRows = 0, maxRows = Constants::DEFAULT_GAME_FETCH_COUNT;
  std::int64_t exclusiveStartId = 0;
};
SortPage nextPageOf(const GameSortContents& contents, int maxRows = Constants::DEFAULT_GAME_FETCH_COUNT);
Promise<Done> ApiFetchGamesInSort(kelta::Store& store, const Networking& networking, GameSort sort, bool isAppending,
                                  SortPage page);  // without appending: in place of what the sort held
Promise<Done> ApiFetchGamesData(kelta::Store& store, const Networking& networking, std::string sortName);
// Groups with their sorts, and what these hold; with a name, what that sort holds, in a group or not.
Promise<Done> RefreshGameSorts(kelta::Store& store, const Networking& networking,
                               std::vector<Constants::GameSortGroups> groups, std::string sortName);

}  // namespace thunks

// The games of a reply, and their icons a little later.
void storeGames(kelta::Store& store, const Networking& networking, const std::vector<Game>& games);
