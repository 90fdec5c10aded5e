#include "common/catalog/requests.h"

#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"

namespace {

constexpr int ITEMS_PER_PAGE = 30, SELLERS_PER_PAGE = 10, RECOMMENDED_ITEMS = 6;

std::string catalog(const std::string& path) { return Url().CATALOG_URL + "v1/" + path; }
std::string economy(const std::string& path) { return Url().ECONOMY_URL + "v1/" + path; }
std::string resaleOf(const AssetId& assetId) { return economy("assets/" + encodeUri(assetId)); }

Promise<Json> read(const Networking& networking, std::string address) {
  HttpResponse response = co_await networking.request(std::move(address));
  co_return std::move(response.responseBody);
}
Promise<Json> readPage(const Networking& networking, std::string address) {
  Json page = co_await read(networking, std::move(address));
  if (!page["data"].isList()) throw JsonError("The reply has no list of things");
  co_return page;
}

// Cursors go back as they came: some are encoded already.
std::string pageQuery(const std::string& cursor) {
  return "&limit=" + std::to_string(ITEMS_PER_PAGE) + (cursor.empty() ? "" : "&cursor=" + cursor);
}

std::string favoriteOf(const UserId& userId, const ItemId& item) {
  const char* const kind = item.type == ItemType::Bundle ? "/bundles/" : "/assets/";
  return catalog("favorites/users/" + encodeUri(userId) + kind + encodeUri(item.id) + "/favorite");
}

std::vector<AssetCopy> copiesIn(const Json& list) {
  return recordsIn(list, [](const Json& entry) {
    const Json& seller = entry["seller"];
    return AssetCopy{.userAssetId = idIn(entry, "userAssetId"),
                     .ownerId = seller["id"].id().value_or(""),
                     .ownerName = textIfAny(seller, "name"),
                     .serialNumber = entry["serialNumber"].id().value_or(""),
                     .price = entry["price"].number()};
  });
}

}  // namespace

Promise<Json> requests::FetchBundles(const Networking& networking, std::vector<BundleId> bundleIds) {
  Json bundles =
      co_await read(networking, catalog("bundles/details?") + makeQueryString({{"bundleIds", joined(bundleIds, ",")}}));
  if (!bundles.isList()) throw JsonError("The reply has no list of bundles");
  co_return bundles;
}

Promise<Json> requests::GetItemDetails(const Networking& networking, ItemId item) {
  Json details = co_await read(networking, catalog("catalog/items/" + encodeUri(item.id) +
                                                   "/details?itemType=" + std::string(toText(item.type))));
  if (details.members().empty()) throw JsonError("The reply tells nothing of the thing");
  co_return details;
}

Promise<Json> requests::GetItemsInSort(const Networking& networking, std::string category, std::string subcategory,
                                       std::string cursor, std::string sortType) {
  return readPage(networking, catalog("search/items/details?category=" + category) +
                                  (subcategory.empty() ? "" : "&subcategory=" + subcategory) +
                                  (sortType.empty() ? "" : "&sortType=" + sortType) + pageQuery(cursor));
}

Promise<Json> requests::SearchCatalog(const Networking& networking, std::string keyword, std::string cursor) {
  const std::string query = "model.category=All&model.keyword=" + encodeUri(keyword) + pageQuery(cursor);
  Json page = co_await read(networking, catalog("search/items/details?" + query));
  if (!page.isRecord()) throw JsonError("The reply tells nothing of what was found");
  co_return page;  // without a list when nothing was
}

Promise<Json> requests::GetRecommendedAssets(const Networking& networking, AssetId assetId, AssetType type) {
  const std::string kind = std::to_string(static_cast<int>(type));
  const std::string query =
      makeQueryString({{"contextAssetId", std::string(assetId)}, {"numItems", RECOMMENDED_ITEMS}});
  return readPage(networking, flags::GetFFlagCatalogUpdateRecommendations()
                                  ? catalog("recommendations/asset/" + kind + "?" + query)
                                  : Url().INVENTORY_URL + "v2/recommendations/" + kind + "/?" + query);
}

Promise<Json> requests::GetRecommendedBundles(const Networking& networking, BundleId bundleId) {
  const std::string query = makeQueryString({{"numItems", RECOMMENDED_ITEMS}});
  return readPage(networking, catalog("bundles/" + encodeUri(bundleId) + "/recommendations?" + query));
}

Promise<bool> requests::GetFavorite(const Networking& networking, UserId userId, ItemId item) {
  co_return !(co_await read(networking, favoriteOf(userId, item))).isNull();
}

Promise<Done> requests::SetFavorite(const Networking& networking, UserId userId, ItemId item, bool isFavorited) {
  const HttpResponse response =
      co_await networking.request(favoriteOf(userId, item), isFavorited ? "POST" : "DELETE", {.postBody = ""});
  if (response.responseBody.isNull()) throw JsonError("The catalog did not take the favorite");
  co_return Done{};
}

Promise<requests::Sellers> requests::FetchAssetResellers(const Networking& networking, AssetId assetId,
                                                         std::string cursor) {
  const std::string query = "/resellers?limit=" + std::to_string(SELLERS_PER_PAGE);
  const Json page =
      co_await readPage(networking, resaleOf(assetId) + query + (cursor.empty() ? "" : "&cursor=" + cursor));
  co_return Sellers{copiesIn(page["data"]), page["nextPageCursor"].id().value_or("")};
}

Promise<std::vector<AssetCopy>> requests::FetchSellPageData(const Networking& networking, AssetId assetId,
                                                            UserId userId) {
  const Json page =
      co_await readPage(networking, resaleOf(assetId) + "/users/" + encodeUri(userId) + "/resellable-copies");
  co_return copiesIn(page["data"]);
}

Promise<CatalogItem::Sales> requests::FetchAssetResaleData(const Networking& networking, AssetId assetId) {
  const Json data = co_await read(networking, resaleOf(assetId) + "/resale-data");
  if (!data.isRecord()) throw JsonError("The reply tells nothing of past sales");
  co_return CatalogItem::Sales{.sold = data["sales"].integer().value_or(0),
                               .averagePrice = data["recentAveragePrice"].number().value_or(0),
                               .originalPrice = data["originalPrice"].number().value_or(0)};
}

Promise<MarketplaceFee> requests::GetMarketplaceFee(const Networking& networking) {
  const Json fee = co_await read(networking, economy("resale-tax-rate"));
  const auto rate = fee["taxRate"].number(), minimum = fee["minimumFee"].number();
  if (!rate || !minimum) throw JsonError("The reply tells no fee");
  co_return MarketplaceFee{*rate, *minimum};
}

Promise<Done> requests::SetResalePrice(const Networking& networking, AssetId assetId, std::string userAssetId,
                                       std::optional<double> price) {
  const Json body = Json::record({{"price", price ? Json(*price) : Json("")}});
  co_await networking.request(resaleOf(assetId) + "/resellable-copies/" + encodeUri(userAssetId), "PATCH",
                              {.postBody = body.dump(), .isOnceOnly = true});
  co_return Done{};
}
