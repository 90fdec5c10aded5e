#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/CatalogList.h"
#include "common/catalog/Resale.h"
#include "packages/immo/Map.h"

namespace actions {

struct SetCatalogItems {  // thunks::LearnItems makes it
  static constexpr std::string_view type = "SetCatalogItems";
  immo::Map<ItemId, Shared<CatalogItem>> items;
};
struct SetCatalogFavorite {
  static constexpr std::string_view type = "SetCatalogFavorite";
  ItemId item;
  bool isFavorited = false;
};
struct SetCatalogList {
  static constexpr std::string_view type = "SetCatalogList";
  std::string list;
  Shared<CatalogList> content;
};
struct RemoveCatalogList {
  static constexpr std::string_view type = "RemoveCatalogList";
  std::string list;
};
struct SetResale {
  static constexpr std::string_view type = "SetResale";
  AssetId assetId;
  Shared<Resale> resale;
};
struct SetMarketplaceFee {
  static constexpr std::string_view type = "SetMarketplaceFee";
  std::optional<MarketplaceFee> fee;
};

}  // namespace actions
