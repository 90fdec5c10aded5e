#include "site/Site.h"
#include "site/services.h"

namespace site {

namespace {

Json detailsOf(const Place& place, const World& world) {
  const Person& creator = world.people.at(place.creatorId);
  return Json::record({{"placeId", std::stol(place.id)},
                       {"name", place.name},
                       {"description", place.description},
                       {"url", "https://www.kivora.example/games/" + place.id},
                       {"builder", creator.name},
                       {"builderId", std::stol(creator.id)},
                       {"isPlayable", true},
                       {"reasonProhibited", "None"},
                       {"universeId", std::stol(place.universeId)},
                       {"universeRootPlaceId", std::stol(place.id)},
                       {"price", 0},
                       {"imageToken", "T_" + place.id}});
}

}  // namespace

void addPlaces(Site& site) {
  site.on("GET", "api", "places/{placeId}/product-info", [&world = site.world](const Call& call) -> Reply {
    const auto place = world.places.find(call["placeId"]);
    if (place == world.places.end()) return Reply::notFound();
    const Person& creator = world.people.at(place->second.creatorId);
    return Json::record({{"name", place->second.name},
                         {"description", place->second.description},
                         {"creator", Json::record({{"id", creator.id}, {"name", creator.name}})},
                         {"productId", place->second.universeId}});
  });

  site.on("GET", "games", "v1/games/multiget-place-details", [&world = site.world](const Call& call) -> Reply {
    Json::List details;
    for (const std::string& id : call.all("placeIds")) {
      const auto place = world.places.find(id);
      if (place != world.places.end()) details.push_back(detailsOf(place->second, world));
    }
    return Json(std::move(details));
  });
}

}  // namespace site
