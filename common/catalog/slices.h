#pragma once

#include <optional>
#include <string>

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/CatalogList.h"
#include "common/catalog/Resale.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

// What the app knows of the things that avatars wear. A missing entry: nothing is known yet.
namespace slices {
extern const kelta::Slice<immo::Map<ItemId, Shared<CatalogItem>>> CatalogItems;
extern const kelta::Slice<immo::Map<ItemId, bool>> CatalogFavorites;  // of the local user

// By the category's place ("4.1", see avatar/pages), or by the id of a search, whose page puts in an empty list when it
// opens and removes it when it closes: a reply that finds none comes too late.
extern const kelta::Slice<immo::Map<std::string, Shared<CatalogList>>> CatalogLists;

extern const kelta::Slice<immo::Map<AssetId, Shared<Resale>>> Resales;
extern const kelta::Slice<std::optional<::MarketplaceFee>> MarketplaceFee;
}  // namespace slices
