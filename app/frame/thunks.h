#pragma once

#include "base/Promise.h"
#include "common/SharedNames.h"

SHARED_NAMES(app)

class Networking;
namespace kelta {
class Store;
}

namespace app::thunks {

// What stands over every page: the badges, with the conversations that they count, and the site's message.
Promise<Done> PreloadApplicationData(kelta::Store& store, const Networking& networking);

// What a tab shows, fetched when it is first seen and whenever the fetch before has failed. The slice Startup tells how
// far it is. Never rejects.
Promise<Done> FetchHomePageData(kelta::Store& store, const Networking& networking);
Promise<Done> FetchGamesPageData(kelta::Store& store, const Networking& networking);

// The friends and games of Home once more. As soon as one fails a toast says so; what arrives is there all the same.
Promise<Done> RefreshHomePageData(kelta::Store& store, const Networking& networking);

}  // namespace app::thunks
