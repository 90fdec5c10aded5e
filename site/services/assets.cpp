#include "site/Site.h"
#include "site/services.h"

namespace site {

void addAssets(Site& site) {
  site.on("POST", "itemconfiguration", "v1/creations/get-asset-details",
          [&world = site.world](const Call& call) -> Reply {
            const Json request = call.json();
            Json details = Json::List{};
            for (const Json& id : request["assetIds"].items()) {
              if (!id.integer()) return Reply::error(400, "BadAssetId");
              const auto review = world.assetReviews.find(*id.id());
              details.append(Json::record(
                  {{"assetId", id}, {"status", review == world.assetReviews.end() ? "Approved" : review->second}}));
            }
            return details;
          });
}

}  // namespace site
