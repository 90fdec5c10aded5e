#include "site/Site.h"

namespace site {

namespace {

Json detailsOf(const Game& game) {
  const bool isPlayable = game.playability == "Playable";
  return Json::record({{"placeId", asNumber(game.placeId)},
                       {"name", game.name},
                       {"description", game.description},
                       {"url", "https://www.kivora.example/games/" + game.placeId},
                       {"builder", game.creator},
                       {"builderId", asNumber(game.creatorId)},
                       {"isPlayable", isPlayable},
                       {"reasonProhibited", isPlayable ? "None" : game.playability},
                       {"universeId", asNumber(game.id)},
                       {"universeRootPlaceId", asNumber(game.placeId)},
                       {"price", game.price},
                       {"imageToken", "T_" + game.placeId}});
}

const Service PLACES = [](Site& site) {
  site.on("GET", "api", "places/{placeId}/product-info", [&world = site.world](const Call& call) -> Reply {
    if (const auto item = world.items.find(call["placeId"]); item != world.items.end()) {  // it knows all that is sold
      const Item& thing = item->second;
      return Json::record({{"name", thing.name},
                           {"description", thing.description},
                           {"creator", Json::record({{"id", thing.creatorId}, {"name", thing.creator}})},
                           {"productId", thing.productId()}});
    }
    const Game* const game = world.gameAt(call["placeId"]);
    if (!game) return Reply::notFound();
    return Json::record({{"name", game->name},
                         {"description", game->description},
                         {"creator", Json::record({{"id", game->creatorId}, {"name", game->creator}})},
                         {"productId", game->id}});
  });

  site.on("GET", "www", "places/icons/json", [&world = site.world](const Call& call) -> Reply {
    const Game* const game = world.gameAt(call["placeId"]);
    return game ? Json::record({{"ImageId", asNumber(game->placeId)}}) : Reply::notFound();
  });

  site.on("GET", "games", "v1/games/multiget-place-details", [&world = site.world](const Call& call) -> Reply {
    Json::List details;
    for (const PlaceId id : call.all("placeIds")) {
      if (const Game* const game = world.gameAt(id)) details.push_back(detailsOf(*game));
    }
    return Json(std::move(details));
  });
};

}  // namespace

}  // namespace site
