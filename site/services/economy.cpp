#include "site/Site.h"
#include "site/readRecords.h"
#include "site/timeText.h"

namespace site {

namespace {

struct Subscription {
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

// A refused purchase is an answer too; its `reason` is one of PurchaseErrors.
Json outcome(const Game& game, std::string_view title, std::string_view reason = "", int shortfall = 0) {
  return Json::record({{"purchased", reason.empty()},
                       {"productId", asNumber(game.productId())},
                       {"title", title},
                       {"showDivId", reason.empty() ? "TransactionSuccess" : "TransactionFailure"},
                       {"shortfallPrice", shortfall},
                       {"statusCode", reason.empty() ? 200 : 403},
                       {"reason", reason}});
}

Json purchase(const Game& game, const Json& detail, Person& user) {
  if (user.products.contains(game.productId())) return outcome(game, "Already Yours", "AlreadyOwn");
  if (game.price == 0) return outcome(game, "Not for Sale", "NotForSale");
  const bool isAsSeen = detail["expectedCurrency"] == Json(1) && detail["expectedPrice"] == Json(game.price) &&
                        detail["expectedSellerId"].id() == game.creatorId;
  if (!isAsSeen) return outcome(game, "The Price Has Changed", "InvalidRequest");
  if (user.tokka < game.price) return outcome(game, "Not Enough Tokka", "NotEnoughTokka", game.price - user.tokka);
  user.tokka -= game.price;
  user.products.insert(game.productId());
  return outcome(game, "Purchased");
}

const Service ECONOMY = [](Site& site) {
  World& world = site.world;

  site.on("GET", "economy", "v1/users/{userId}/currency", [&world](const Call& call) -> Reply {
    world.user(call["userId"]);
    return Json::record({{"tokka", world.user().tokka}});
  });
  site.on("POST", "economy", "v1/purchases/products/{productId}", [&world](const Call& call) -> Reply {
    for (const auto& [id, game] : world.games) {
      if (game.productId() == call["productId"]) return purchase(game, call.json(), world.user());
    }
    return Reply::notFound();
  });

  const auto subscriptions = std::make_shared<std::vector<Subscription>>(
      readRecords<Subscription>("subscriptions", {{"id", &Subscription::id},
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
    world.user(call["userId"]);
    Json::List data;
    for (const Subscription& subscription : *subscriptions) {
      if (subscription.status == call["status"]) data.push_back(toJson(subscription, world));
    }
    return Json::record({{"data", std::move(data)}, {"nextPageCursor", nullptr}});
  });
  site.on("PATCH", "apis", path + "/{id}", [&world, subscriptions](const Call& call) -> Reply {
    world.user();
    const auto isRenewing = call.json()["isAutoRenewing"].boolean();
    if (!isRenewing) return Reply::error(400, "BadRequest");
    for (Subscription& subscription : *subscriptions) {
      if (subscription.id != call["id"]) continue;
      subscription.isRenewing = *isRenewing;
      return toJson(subscription, world);
    }
    return Reply::notFound();
  });
};

}  // namespace

}  // namespace site
