#include "engine/Engine.h"
#include "engine/Scheduler.h"
#include "site/Site.h"
#include "site/isoText.h"
#include "site/services.h"

namespace site {

namespace {

Json presenceOf(const Person& person, const World& world) {
  const auto place = world.places.find(person.placeId);
  const bool isSomewhere = place != world.places.end();
  const double lastOnline = engine::current().scheduler().wallTime() - person.hoursAway * 3600;
  Json presence = Json::record({{"userId", std::stol(person.id)},
                                {"userPresenceType", static_cast<int>(person.presence)},
                                {"lastLocation", isSomewhere ? place->second.name : "Website"},
                                {"lastOnline", isoText(lastOnline)}});
  if (isSomewhere) {
    presence.set("placeId", std::stol(person.placeId));
    presence.set("rootPlaceId", std::stol(person.placeId));
    presence.set("universeId", std::stol(place->second.universeId));
    presence.set("gameId", "server-" + person.placeId);
  }
  return presence;
}

}  // namespace

void addFriends(Site& site) {
  const World& world = site.world;

  const auto friendCount = [&world] { return static_cast<int>(world.people.at(world.userId).friends.size()); };
  site.on("GET", "api", "user/get-friendship-count", [friendCount](const Call&) -> Reply {
    return Json::record({{"success", true}, {"count", friendCount()}});
  });
  site.on("GET", "friends", "v1/my/friends/count", [friendCount](const Call&) -> Reply {
    return Json::record({{"count", friendCount()}});
  });

  site.on("GET", "friends", "v1/users/{userId}/friends", [&world](const Call& call) -> Reply {
    const auto person = world.people.find(call["userId"]);
    if (person == world.people.end()) return Reply::notFound();
    Json::List data;
    for (const std::string& id : person->second.friends) {
      data.push_back(Json::record({{"id", std::stol(id)}, {"name", world.people.at(id).name}}));
    }
    return Json::record({{"data", std::move(data)}});
  });

  site.on("POST", "presence", "v1/presence/users", [&world](const Call& call) -> Reply {
    Json::List presences;
    for (const Json& id : call.json()["userIds"].items()) {
      const auto person = world.people.find(id.id().value_or(""));
      if (person != world.people.end()) presences.push_back(presenceOf(person->second, world));
    }
    return Json::record({{"userPresences", std::move(presences)}});
  });
}

}  // namespace site
