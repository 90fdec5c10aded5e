#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/games/requests.h"
#include "common/http/Fetch.h"

namespace thunks {

// Stores the places by game and begins to fetch the games' pictures. Without ids it does nothing.
Promise<PlaceInfoList> ApiFetchGamesDataByPlaceIds(kelta::Store& store, const Networking& networking,
                                                   std::vector<PlaceId> placeIds);
Promise<PlaceInfoList> ApiFetchPlaceInfos(kelta::Store& store, const Networking& networking,
                                          std::vector<PlaceId> placeIds);  // for the chat

// Sorts and what they hold. Each ends in the store and rejects when its request fails; what was there stays.
extern const Fetch<Done(Session&, Constants::GameSortGroups)> ApiFetchSortTokens;  // a group's, with new tokens
extern const Fetch<Done(Session&, std::string)> ApiFetchGamesData;  // a sort's first games, or as many as are there
Promise<Done> RefreshExpiringSortTokens(Session& session, std::vector<Constants::GameSortGroups> sortCategories);
// Appending: what follows the games that the store holds by now, if there are more. Else the first ones, in their
// place.
Promise<Done> ApiFetchGamesInSort(Session& session, std::string sortName, bool isAppending, int maxRows);
Promise<Done> RenewGamesInSort(Session& session, std::string sortName);  // as many as the store holds; none stay none
// Groups with their sorts, and what these hold; with a name, what that sort holds, in a group or not.
Promise<Done> RefreshGameSorts(Session& session, std::vector<Constants::GameSortGroups> groups, std::string sortName);

}  // namespace thunks

// The games of a reply, and their icons a little later.
void storeGames(kelta::Store& store, const Networking& networking, const std::vector<Game>& games);
