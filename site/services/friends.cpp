#include "engine/Engine.h"
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/timeText.h"

namespace site {

namespace {

Json presenceOf(const Person& person, const World& world) {
  const Whereabouts& now = world.whereabouts(person);
  const auto game = world.games.find(now.gameId);
  const double lastOnline = now.presence == Presence::Offline ? now.since : engine::current().now();
  const bool isSomewhere = game != world.games.end();
  Json presence = Json::record({{"userId", asNumber(person.id)},
                                {"userPresenceType", static_cast<int>(now.presence)},
                                {"lastLocation", isSomewhere ? game->second.name : "Website"},
                                {"lastOnline", timeText(lastOnline)}});
  if (isSomewhere) {
    const PlaceId& placeId = game->second.placeId;
    presence.set("placeId", asNumber(placeId));
    presence.set("rootPlaceId", asNumber(placeId));
    presence.set("universeId", asNumber(now.gameId));
    presence.set("gameId", "server-" + placeId);
  }
  return presence;
}

void announceChanges(World& world) {
  const Person& user = world.user();
  for (const UserId& id : user.friends) {
    for (const Whereabouts& next : world.people.at(id).presence) {
      const double rest = next.since - engine::now();
      if (rest <= 0) continue;
      engine::after(rest, [&world, to = user.id, id = asNumber(id)] {
        world.line.tell(to, "PresenceNotifications", "PresenceChanged", {{"UserId", id}});
      });
    }
  }
}

const Service FRIENDS = [](Site& site) {
  World& world = site.world;

  const auto friendCount = [&world] { return static_cast<int>(world.user().friends.size()); };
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
    for (const UserId& id : person->second.friends) {
      data.push_back(Json::record({{"id", asNumber(id)}, {"name", world.people.at(id).name}}));
    }
    return dataOf(std::move(data));
  });

  site.on("GET", "friends", "v1/recommended-users", [&world](const Call&) -> Reply {
    Json::List people;
    for (const UserId& id : world.user().friends) {
      people.push_back(Json::record({{"userId", asNumber(id)}, {"userName", world.people.at(id).name}}));
    }
    return Json::record({{"recommendedUsers", std::move(people)}});
  });

  // Whoever asks once is told of every change.
  const auto told = std::make_shared<std::set<UserId>>();
  site.on("POST", "presence", "v1/presence/users", [&world, told](const Call& call) -> Reply {
    if (told->insert(world.user().id).second) announceChanges(world);
    Json::List presences;
    for (const Json& id : call.json()["userIds"].items()) {
      const auto person = world.people.find(id.id().value_or(""));
      if (person != world.people.end()) presences.push_back(presenceOf(person->second, world));
    }
    return Json::record({{"userPresences", std::move(presences)}});
  });
};

}  // namespace

}  // namespace site
