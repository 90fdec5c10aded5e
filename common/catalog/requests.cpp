#include "common/catalog/requests.h"

#include "common/http/Networking.h"
#include "common/http/Url.h"

Promise<Json> requests::GetItemsInSort(const Networking& networking, std::string category, std::string subcategory,
                                       std::string cursor) {
  constexpr int ITEMS_PER_PAGE = 30;
  std::string address = Url().CATALOG_URL + "v1/search/items/details?category=" + category;
  if (!subcategory.empty()) address += "&subcategory=" + subcategory;
  address += "&limit=" + std::to_string(ITEMS_PER_PAGE);
  if (!cursor.empty()) address += "&cursor=" + cursor;  // as it came
  HttpResponse response = co_await networking.request(std::move(address));
  if (!response.responseBody["data"].isList()) throw JsonError("The catalog answered no list of things");
  co_return std::move(response.responseBody);
}

Promise<Json> requests::FetchBundles(const Networking& networking, std::vector<BundleId> bundleIds) {
  HttpResponse response = co_await networking.request(Url().CATALOG_URL + "v1/bundles/details?" +
                                                      makeQueryString({{"bundleIds", joined(bundleIds, ",")}}));
  if (!response.responseBody.isList()) throw JsonError("The catalog answered no list of bundles");
  co_return std::move(response.responseBody);
}
