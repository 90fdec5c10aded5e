#include "site/Site.h"
#include "site/services.h"

namespace site {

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
}

}  // namespace site
