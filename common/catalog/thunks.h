#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Json.h"
#include "common/catalog/CatalogItem.h"
#include "common/http/Fetch.h"

namespace thunks {

// Adds what a reply tells of things to what the store knows of them. Entries without an id are left out.
void LearnItems(kelta::Store& store, ItemSource source, const Json& entries, std::optional<AssetType> type = {});

void ChangeItem(kelta::Store& store, const ItemId& id, const std::function<void(CatalogItem&)>& change);

// What is loaded ends in the store; what is known is not asked for again. A failure leaves there what it held.
extern const Fetch<Done(Session&, ItemId)> FetchItemData;  // its details, and of one that users sell, who does
extern const Fetch<Done(Session&, ItemId)> RenewItemData;  // also if they are known; what is shown stays meanwhile
extern const Fetch<Done(Session&, BundleId)> FetchBundleInfo;
extern const Fetch<Done(Session&, ItemId)> GetRecommendations;
extern const Fetch<Done(Session&, ItemId)> GetFavorite;

// What has been there for some minutes begins anew with the next page. Says whether it does.
bool RenewCatalogList(kelta::Store& store, const std::string& list);
// The next page of one of slices::CatalogLists; nothing after the last one.
extern const Fetch<Done(Session&, std::string list, std::string category, std::string subcategory)> FetchCatalogSort;
extern const Fetch<Done(Session&, std::string searchUuid)> FetchCatalogSearch;  // for the list's keyword

// The trade between users.
enum class SellersPage { First, Next };  // the first also tells what the thing costs
extern const Fetch<Done(Session&, AssetId, SellersPage)> FetchAssetResellers;
extern const Fetch<Done(Session&, AssetId)> FetchSellPageData;  // the user's own copies
extern const Fetch<Done(Session&, AssetId)> FetchAssetResaleData;
extern const Fetch<Done(Session&)> GetMarketplaceFee;
// Puts a copy on sale, or without a price takes it off. After an answer that was lost the site is asked how it stands;
// a toast says how it ended.
extern const Fetch<Done(Session&, std::string userAssetId, AssetId, std::optional<double> price)> ChangeSale;

Promise<Done> SetFavorite(Session& session, ItemId item, bool isFavorited);

}  // namespace thunks
