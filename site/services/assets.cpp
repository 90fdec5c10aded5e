#include "site/Pictures.h"
#include "site/Site.h"

namespace site {

namespace {

// A figure breathes: its arms swing out and back, and its head goes with them.
Json breathing() {
  constexpr double SECONDS = 3;
  const auto there = [](double x, double z) {
    const auto key = [](double time, double turnX, double turnZ) {
      return Json::record({{"time", time}, {"turn", Json::List{turnX, 0, turnZ}}});
    };
    return Json::List{key(0, 0, 0), key(SECONDS / 2, x, z), key(SECONDS, 0, 0)};
  };
  return Json::record({{"kind", "Animation"},
                       {"duration", SECONDS},
                       {"turns", Json::record({{"Head", there(2, 0)},
                                               {"Left Arm", there(0, -4)},
                                               {"LeftUpperArm", there(0, -4)},
                                               {"Right Arm", there(0, 4)},
                                               {"RightUpperArm", there(0, 4)}})}});
}

const Service ASSETS = [](Site& site) {
  site.on("GET", "www", "asset", [&world = site.world](const Call& call) -> Reply {
    constexpr Size WIDE = {768, 432};
    const std::string id = call["id"];
    // All that figures wear so far are movements.
    auto drawing = world.items.contains(id) ? nullptr : assetPicture(id, WIDE, world);
    if (drawing) return Reply::png(std::move(drawing));
    return id.empty() ? Reply::notFound() : breathing();
  });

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
};

}  // namespace

}  // namespace site
