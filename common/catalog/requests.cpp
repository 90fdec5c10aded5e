#include "common/catalog/requests.h"

#include "common/http/Networking.h"
#include "common/http/Url.h"

Promise<Json> requests::FetchBundles(const Networking& networking, std::vector<BundleId> bundleIds) {
  HttpResponse response = co_await networking.request(Url().CATALOG_URL + "v1/bundles/details?" +
                                                      makeQueryString({{"bundleIds", joined(bundleIds, ",")}}));
  if (!response.responseBody.isList()) throw JsonError("The catalog answered no list of bundles");
  co_return std::move(response.responseBody);
}
