#pragma once

#include <string>

#include "common/http/Fetch.h"

namespace thunks {

// The results of a search: from the start, or the next page. Whoever starts one gives it an `engine::guid()` and stores
// its parameters. Nothing comes for one whose page has closed.
extern const Fetch<Done(Session&, std::string)> ApiFetchSearchInGames;
Promise<Done> ApiFetchMoreOfSearchInGames(Session& session, std::string searchUuid);
// Marks the game that a search for the keyword shall feature, if there is one.
Promise<Done> ApiFetchGameSearchUITreatment(Session& session, std::string keyword);

}  // namespace thunks
