#include "common/catalog/slices.h"

#include "common/catalog/actions.h"
#include "packages/kelta/handlers.h"

using kelta::put;
using kelta::putEntry;

const kelta::Slice<immo::Map<ItemId, Shared<CatalogItem>>> slices::CatalogItems{
    "CatalogItems", {}, kelta::putEntries(&actions::SetCatalogItems::items)};

const kelta::Slice<immo::Map<ItemId, bool>> slices::CatalogFavorites{
    "CatalogFavorites", {}, putEntry(&actions::SetCatalogFavorite::item, &actions::SetCatalogFavorite::isFavorited)};

const kelta::Slice<immo::Map<std::string, Shared<CatalogList>>> slices::CatalogLists{
    "CatalogLists",
    {},
    putEntry(&actions::SetCatalogList::list, &actions::SetCatalogList::content),
    [](const immo::Map<std::string, Shared<CatalogList>>& lists, const actions::RemoveCatalogList& action) {
      return lists.erase(action.list);
    }};

const kelta::Slice<immo::Map<AssetId, Shared<Resale>>> slices::Resales{
    "Resales", {}, putEntry(&actions::SetResale::assetId, &actions::SetResale::resale)};

const kelta::Slice<std::optional<::MarketplaceFee>> slices::MarketplaceFee{"MarketplaceFee", std::nullopt,
                                                                           put(&actions::SetMarketplaceFee::fee)};
