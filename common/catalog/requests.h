#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/Resale.h"

class Networking;

// The web calls of the catalog and of the trade between users. Things come as entries for thunks::LearnItems.
namespace requests {

Promise<Json> FetchBundles(const Networking& networking, std::vector<BundleId> bundleIds);
Promise<Json> GetItemDetails(const Networking& networking, ItemId item);

// A page of things in "data", with "nextPageCursor". Categories are named as the catalog does; "" for none.
Promise<Json> GetItemsInSort(const Networking& networking, std::string category, std::string subcategory,
                             std::string cursor = {}, std::string sortType = {});
Promise<Json> SearchCatalog(const Networking& networking, std::string keyword, std::string cursor = {});

Promise<Json> GetRecommendedAssets(const Networking& networking, AssetId assetId, AssetType type);
Promise<Json> GetRecommendedBundles(const Networking& networking, BundleId bundleId);

Promise<bool> GetFavorite(const Networking& networking, UserId userId, ItemId item);
Promise<Done> SetFavorite(const Networking& networking, UserId userId, ItemId item, bool isFavorited);

struct Sellers {
  std::vector<AssetCopy> copies;  // the cheapest first
  std::string next;               // "" after the last page
};
Promise<Sellers> FetchAssetResellers(const Networking& networking, AssetId assetId, std::string cursor);
Promise<std::vector<AssetCopy>> FetchSellPageData(const Networking& networking, AssetId assetId, UserId userId);
Promise<CatalogItem::Sales> FetchAssetResaleData(const Networking& networking, AssetId assetId);
Promise<MarketplaceFee> GetMarketplaceFee(const Networking& networking);
// Puts a copy up for sale; without a price it is taken off.
Promise<Done> SetResalePrice(const Networking& networking, AssetId assetId, std::string userAssetId,
                             std::optional<double> price);

}  // namespace requests
