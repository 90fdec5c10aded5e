#include "upload_validation/getAssetCreationDetails.h"

#include <cmath>

#include "base/Json.h"
#include "engine/Engine.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "engine/web/Web.h"

namespace UGCValidation {

namespace {

constexpr int MAX_RETRIES = 5;

struct Endpoint {
  const std::string GET_ASSET_CREATION_DETAILS_URL =
      engine::current().web().serviceAddress("itemconfiguration") + "v1/creations/get-asset-details";
};

Promise<std::string> requestAndRetry(std::string apiUrl, std::string data) {
  for (int attempt = 0;; ++attempt) {
    try {
      co_return co_await engine::current().web().postSite(apiUrl, data);
    } catch (const std::exception&) {
      if (attempt == MAX_RETRIES) throw;
    }
    co_await wait(std::exp2(attempt - 1));
  }
}

}  // namespace

Promise<std::vector<AssetCreationDetails>> getAssetCreationDetails(std::vector<std::int64_t> assetIds) {
  const std::string body = Json::record({{"assetIds", Json::list(assetIds)}}).dump();
  const Json reply =
      Json::parse(co_await requestAndRetry(engine::local<Endpoint>().GET_ASSET_CREATION_DETAILS_URL, body));
  std::vector<AssetCreationDetails> details;
  for (const Json& item : reply.items()) {
    const auto assetId = item["assetId"].integer();
    const auto status = item["status"].text();
    if (!assetId || !status) throw Failure("Asset details without an id or a status");
    details.push_back({*assetId, *status});
  }
  co_return details;
}

}  // namespace UGCValidation
