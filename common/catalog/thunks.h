#pragma once

#include <functional>
#include <optional>

#include "common/catalog/CatalogItem.h"

class Json;
namespace kelta {
class Store;
}

namespace thunks {

// Adds what a reply tells of things to what the store knows of them. Entries without an id are left out.
void LearnItems(kelta::Store& store, ItemSource source, const Json& entries, std::optional<AssetType> type = {});

void ChangeItem(kelta::Store& store, const ItemId& id, const std::function<void(CatalogItem&)>& change);

}  // namespace thunks
