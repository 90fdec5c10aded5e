#include <cmath>

#include "site/Site.h"
#include "site/wardrobes.h"

namespace site {

namespace {

struct Sale {
  std::string productId, sellerId;
  int price = 0;
};

// A refused purchase is an answer too; its `reason` is one of PurchaseErrors.
Json outcome(const Sale& offer, const Person& user, std::string_view title, std::string_view reason = "") {
  const int shortfall = reason == "NotEnoughTokka" ? offer.price - user.tokka : 0;
  return Json::record({{"purchased", reason.empty()},
                       {"productId", asNumber(offer.productId)},
                       {"title", title},
                       {"showDivId", reason.empty() ? "TransactionSuccess" : "TransactionFailure"},
                       {"shortfallPrice", shortfall},
                       {"balanceAfterSale", user.tokka},
                       {"statusCode", reason.empty() ? 200 : 403},
                       {"reason", reason}});
}

// Pays, if the buyer has seen this offer: the catalog writes its numbers as texts.
template <class Hand>
Json pay(const Sale& offer, const Json& detail, Person& user, Hand handOver) {
  const bool isAsSeen = detail["expectedCurrency"] == Json(1) &&
                        detail["expectedPrice"].id() == std::to_string(offer.price) &&
                        detail["expectedSellerId"].id() == offer.sellerId;
  if (!isAsSeen) return outcome(offer, user, "The Price Has Changed", "InvalidRequest");
  if (user.tokka < offer.price) return outcome(offer, user, "Not Enough Tokka", "NotEnoughTokka");
  user.tokka -= offer.price;
  handOver();
  return outcome(offer, user, "Purchased");
}

Json purchase(const Game& game, const Json& detail, Person& user) {
  const Sale offer = {game.productId(), game.creatorId, game.price};
  if (user.products.contains(offer.productId)) return outcome(offer, user, "Already Yours", "AlreadyOwn");
  if (game.price == 0) return outcome(offer, user, "Not for Sale", "NotForSale");
  return pay(offer, detail, user, [&] { user.products.insert(offer.productId); });
}

constexpr double TAX_RATE = 0.3;
constexpr int LEAST_TAX = 1;

void resell(Copy& copy, Person& buyer, World& world) {
  Person& seller = world.people.at(copy.owner);
  seller.tokka += copy.price - std::max(static_cast<int>(std::lround(copy.price * TAX_RATE)), LEAST_TAX);
  Item& item = world.items.at(copy.item);
  constexpr int RECENT = 10;
  item.averagePrice += (copy.price - item.averagePrice) / (item.resales == 0 ? 1 : RECENT);
  ++item.resales;
  copy.owner = buyer.id;
  copy.price = 0;
  const auto isLeft = [&](const auto& other) {
    return other.second.item == copy.item && other.second.owner == seller.id;
  };
  if (std::none_of(world.copies.begin(), world.copies.end(), isLeft)) revoke(seller, item, world);
  grant(buyer, item, world);
}

Json purchase(Item& item, const Json& detail, World& world) {
  Person& user = world.user();
  Sale offer = {item.productId(), item.creatorId, item.price};
  const bool isRefused = !item.refusal.empty() && (item.refusal != "Under13" || user.ageGroup == "under 13");
  if (isRefused) return outcome(offer, user, "Not Sold", item.refusal);
  if (item.isResold()) {
    const auto copy = world.copies.find(detail["userAssetId"].id().value_or(""));
    const bool isOffered = copy != world.copies.end() && copy->second.item == item.id && copy->second.price > 0;
    if (!isOffered) return outcome(offer, user, "Somebody Was Faster", "NotForSale");
    if (copy->second.owner == user.id) return outcome(offer, user, "Already Yours", "AlreadyOwn");
    offer.sellerId = copy->second.owner;
    offer.price = copy->second.price;
    return pay(offer, detail, user, [&] { resell(copy->second, user, world); });
  }
  if (owns(user, item.id)) return outcome(offer, user, "Already Yours", "AlreadyOwn");
  if (item.price < 0) return outcome(offer, user, "Not for Sale", "NotForSale");
  return pay(offer, detail, user, [&] {
    ++item.purchases;
    if (!item.limited.empty()) {
      const std::string id = world.nextId();
      world.copies[id] = {id, item.id, user.id, item.copies - --item.copiesLeft};
    }
    grant(user, item, world);
  });
}

Json toJson(const Copy& copy, const World& world) {
  Json json = Json::record(
      {{"userAssetId", asNumber(copy.id)},
       {"seller", Json::record({{"id", asNumber(copy.owner)}, {"name", world.people.at(copy.owner).name}})}});
  if (copy.serial > 0) json.set("serialNumber", copy.serial);
  if (copy.price > 0) json.set("price", copy.price);
  return json;
}

const Service ECONOMY = [](Site& site) {
  World& world = site.world;

  site.on("GET", "economy", "v1/users/{userId}/currency", [&world](const Call& call) -> Reply {
    world.user(call["userId"]);
    return Json::record({{"tokka", world.user().tokka}});
  });
  site.on("GET", "api", "my/platform-currency-budget", [&world](const Call&) -> Reply {
    return Json::record({{"Tokka", world.user().tokka}});
  });
  site.on("GET", "api", "currency/balance", [&world](const Call&) -> Reply {
    return Json::record({{"tokka", world.user().tokka + world.user().tokkaElsewhere}});
  });

  const auto thing = [&world](const std::string& productId) -> Item& {
    const auto isIt = [&](const auto& item) { return item.second.productId() == productId; };
    const auto item = std::find_if(world.items.begin(), world.items.end(), isIt);
    if (item == world.items.end()) throw Refusal(404, "NotFound");
    return item->second;
  };
  site.on("POST", "economy", "v1/purchases/products/{productId}", [&world, thing](const Call& call) -> Reply {
    for (const auto& [id, game] : world.games) {
      if (game.productId() == call["productId"]) return purchase(game, call.json(), world.user());
    }
    return purchase(thing(call["productId"]), call.json(), world);
  });
  // The console's older address.
  site.on("POST", "www", "API/Item.ashx", [&world, thing](const Call& call) -> Reply {
    if (call["rqtype"] != "purchase") return Reply::error(400, "BadRequest");
    const Json wish = Json::record({{"expectedCurrency", call.number("expectedCurrency", 0)},
                                    {"expectedPrice", call["expectedPrice"]},
                                    {"expectedSellerId", call["expectedSellerID"]}});
    const Json reply = purchase(thing(call["productID"]), wish, world);
    return Json::record({{"TransactionVerb", reply["purchased"] == Json(true) ? "bought" : ""}});
  });
  site.on("GET", "economy", "v1/products/{productId}", [&world, thing](const Call& call) -> Reply {
    const Item& item = thing(call["productId"]);
    const bool isOwned = owns(world.user(), item.id);
    return Json::record({{"productId", asNumber(item.productId())},
                         {"price", item.price},
                         {"owned", isOwned},
                         {"purchasable", item.isForSale() && (!isOwned || item.isResold())}});
  });
};

const Service RESALE = [](Site& site) {
  World& world = site.world;

  site.on("GET", "economy", "v1/resale-tax-rate", [](const Call&) -> Reply {
    return Json::record({{"taxRate", TAX_RATE}, {"minimumFee", LEAST_TAX}});
  });
  site.on("GET", "economy", "v1/assets/{assetId}/resellers", [&world](const Call& call) -> Reply {
    Json::List offers;
    for (const Copy* const copy : world.offers(world.item(call["assetId"], "Asset"))) {
      offers.push_back(toJson(*copy, world));
    }
    return pageOf(offers, call, 10);
  });
  site.on("GET", "economy", "v1/assets/{assetId}/resale-data", [&world](const Call& call) -> Reply {
    const Item& item = world.item(call["assetId"], "Asset");
    return Json::record(
        {{"sales", item.resales}, {"recentAveragePrice", item.averagePrice}, {"originalPrice", item.originalPrice}});
  });

  site.on("GET", "economy", "v1/assets/{assetId}/users/{userId}/resellable-copies",
          [&world](const Call& call) -> Reply {
            const Person& user = world.user(call["userId"]);
            Json::List own;
            for (const auto& [id, copy] : world.copies) {
              if (copy.item == call["assetId"] && copy.owner == user.id) own.push_back(toJson(copy, world));
            }
            return dataOf(std::move(own));
          });
  constexpr int MOST = 1'000'000'000;
  // A price puts a copy on sale, and an empty text takes it off.
  site.on("PATCH", "economy", "v1/assets/{assetId}/resellable-copies/{copyId}", [&world](const Call& call) -> Reply {
    const auto copy = world.copies.find(call["copyId"]);
    const bool isTheirs =
        copy != world.copies.end() && copy->second.owner == world.user().id && copy->second.item == call["assetId"];
    if (!isTheirs) return Reply::error(403, "NotYours");
    const Json price = call.json()["price"];
    const std::int64_t asked = price == Json("") ? 0 : price.integer().value_or(-1);
    if (asked < 0 || (asked == 0 && !price.isText()) || asked > MOST) return Reply::error(400, "BadPrice");
    copy->second.price = static_cast<int>(asked);
    return Json::record();
  });
};

}  // namespace

}  // namespace site
