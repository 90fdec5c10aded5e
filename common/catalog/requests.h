#pragma once

#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "common/Ids.h"

class Networking;

// The catalog's web calls. Those that read give entries for thunks::LearnItems.
namespace requests {

Promise<Json> FetchBundles(const Networking& networking, std::vector<BundleId> bundleIds);

}  // namespace requests
