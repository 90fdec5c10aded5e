#include "site/Site.h"
#include "site/readRecords.h"
#include "site/timeText.h"

namespace site {

namespace {

struct Subscription {
  UserId owner;
  UniverseId game;
  std::string id, name, description, status, plan;
  int price = 0, daysLeft = 0;
  bool isRenewing = false;
};

Json toJson(const Subscription& subscription, World& world) {
  return Json::record({{"id", subscription.id},
                       {"status", subscription.status},
                       {"isAutoRenewing", subscription.isRenewing},
                       {"expirationDate", timeText(subscription.daysLeft * 86400.0)},
                       {"planData", Json::record({{"name", subscription.name},
                                                  {"description", subscription.description},
                                                  {"priceInTokka", subscription.price},
                                                  {"imageAssetId", asNumber(world.game(subscription.game).placeId)},
                                                  {"status", subscription.plan},
                                                  {"universeId", asNumber(subscription.game)}})},
                       {"gameData", Json::record({{"name", world.game(subscription.game).name}})}});
}

const Service SUBSCRIPTIONS = [](Site& site) {
  World& world = site.world;
  const auto subscriptions = std::make_shared<std::vector<Subscription>>(
      readRecords<Subscription>("subscriptions", {{"id", &Subscription::id},
                                                  {"owner", &Subscription::owner},
                                                  {"game", &Subscription::game},
                                                  {"name", &Subscription::name},
                                                  {"description", &Subscription::description},
                                                  {"status", &Subscription::status},
                                                  {"plan", &Subscription::plan},
                                                  {"price", &Subscription::price},
                                                  {"daysLeft", &Subscription::daysLeft},
                                                  {"isRenewing", &Subscription::isRenewing}}));
  const std::string path = "developer-subscriptions/v1/subscriptions";
  site.on("GET", "apis", path, [&world, subscriptions](const Call& call) -> Reply {
    const UserId& user = world.user(call["userId"]).id;
    Json::List data;
    for (const Subscription& subscription : *subscriptions) {
      if (subscription.owner == user && subscription.status == call["status"])
        data.push_back(toJson(subscription, world));
    }
    return Json::record({{"data", std::move(data)}, {"nextPageCursor", nullptr}});
  });
  site.on("PATCH", "apis", path + "/{id}", [&world, subscriptions](const Call& call) -> Reply {
    const UserId& user = world.user().id;
    const auto isRenewing = call.json()["isAutoRenewing"].boolean();
    if (!isRenewing) return Reply::error(400, "BadRequest");
    for (Subscription& subscription : *subscriptions) {
      if (subscription.owner != user || subscription.id != call["id"]) continue;
      subscription.isRenewing = *isRenewing;
      return toJson(subscription, world);
    }
    return Reply::notFound();
  });
};

}  // namespace

}  // namespace site
