#pragma once

#include <string>

#include "base/Promise.h"

class Networking;
namespace kelta {
class Store;
}

namespace thunks {

// The results of a search: from the start, or the next page. Whoever starts one gives it an `engine::guid()` and stores
// its parameters. The slice SearchesInGamesStatus tells how far it is; nothing comes for one whose page has closed.
Promise<Done> ApiFetchSearchInGames(kelta::Store& store, const Networking& networking, std::string searchUuid,
                                    bool isAppending);
// Marks the game that a search for the keyword shall feature, if there is one.
Promise<Done> ApiFetchGameSearchUITreatment(kelta::Store& store, const Networking& networking, std::string keyword);

}  // namespace thunks
