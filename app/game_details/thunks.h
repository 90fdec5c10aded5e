#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(app)

namespace app::thunks {

// What a game's page shows. It is done when the game's details are there; the rest comes by itself.
extern const Fetch<Done(Session&, UniverseId)> FetchGameDetailsPageData;

}  // namespace app::thunks
