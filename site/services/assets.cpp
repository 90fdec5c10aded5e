/*
 * Serves an asset by its id, as a picture or as words, and tells the review status of assets.
 * Things in the world's items are described in words; for other ids a picture is tried first.
 */
#include "site/Pictures.h"
#include "site/Site.h"

namespace site {

namespace {

// The words from which the client builds a thing; whatever is not in the world is a way to stand.
Json wordsOf(const std::string& id, const World& world) {
  const auto found = world.items.find(id);
  if (found == world.items.end()) return Json::record({{"kind", "IdleAnim"}, {"shape", "stroll"}});
  const Item& item = found->second;
  return Json::record({{"kind", item.type},
                       {"shape", item.shape},
                       {"color", item.color},
                       {"color2", item.color2},
                       {"pattern", item.pattern}});
}

const Service ASSETS = [](Site& site) {
  site.on("GET", "www", "asset", [&world = site.world](const Call& call) -> Reply {
    constexpr Size WIDE = {768, 432};
    const std::string id = call["id"];
    // An item skips the picture, since the client needs its words to build it.
    auto drawing = world.items.contains(id) ? nullptr : assetPicture(id, WIDE, world);
    if (drawing) return Reply::png(std::move(drawing));
    // Only an empty id is not found; one that is neither item nor picture gets the idle animation
    // from wordsOf().
    return id.empty() ? Reply::notFound() : wordsOf(id, world);
  });

  site.on("POST", "itemconfiguration", "v1/creations/get-asset-details",
          [&world = site.world](const Call& call) -> Reply {
            const Json request = call.json();
            Json details = Json::List{};
            for (const Json& id : request["assetIds"].items()) {
              // One entry that is no integer refuses the whole list.
              if (!id.integer()) return Reply::error(400, "BadAssetId");
              // An asset without a review counts as approved.
              const auto review = world.assetReviews.find(*id.id());
              details.append(Json::record(
                  {{"assetId", id}, {"status", review == world.assetReviews.end() ? "Approved" : review->second}}));
            }
            return details;
          });
};

}  // namespace

}  // namespace site
