#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "common/Ids.h"

class Networking;

// The catalog's web calls. Those that read give entries for thunks::LearnItems.
namespace requests {

Promise<Json> FetchBundles(const Networking& networking, std::vector<BundleId> bundleIds);

// A page of a category: its things in "data", and "nextPageCursor". The names are the catalog's own; "" for none.
Promise<Json> GetItemsInSort(const Networking& networking, std::string category, std::string subcategory,
                             std::string cursor = {});

}  // namespace requests
