#pragma once

#include <functional>
#include <optional>

#include "base/Json.h"
#include "common/catalog/CatalogItem.h"
#include "common/http/Fetch.h"

namespace thunks {

// Adds what a reply tells of things to what the store knows of them. Entries without an id are left out.
void LearnItems(kelta::Store& store, ItemSource source, const Json& entries, std::optional<AssetType> type = {});

void ChangeItem(kelta::Store& store, const ItemId& id, const std::function<void(CatalogItem&)>& change);

extern const Fetch<Done(Session&, BundleId)> FetchBundleInfo;  // what it holds; nothing if that is known

}  // namespace thunks
