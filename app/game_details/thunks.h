#pragma once

#include "base/Promise.h"
#include "common/Ids.h"
#include "common/SharedNames.h"

SHARED_NAMES(app)

class Networking;
namespace kelta {
class Store;
}

namespace app::thunks {

// What a game's page shows. It can be shown once the game's details are there, which the slice
// GameDetailsPageDataStatus tells; the rest comes by itself. Never rejects.
Promise<Done> FetchGameDetailsPageData(kelta::Store& store, const Networking& networking, UniverseId universeId);

}  // namespace app::thunks
