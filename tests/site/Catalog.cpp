#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"
#include "site/wardrobes.h"

namespace {

// The services of catalog and economy, asked as the signed-in user or as somebody else.
class Catalog : public testing::Test {
 protected:
  Json ask(const std::string& method, const std::string& address, const std::string& body = "",
           const UserId& person = "1001") {
    return Json::parse(
        site.answerAs(person, {.method = method, .url = "https://" + address, .body = body, .authenticated = true})
            ->reply.Body);
  }
  Json read(const std::string& address) { return ask("GET", address); }
  Json details(const std::string& id, const char* type = "Asset") {
    return read("catalog.kivora.example/v1/catalog/items/" + id + "/details?itemType=" + type);
  }
  std::vector<std::string> found(const std::string& query) {  // on all pages
    std::vector<std::string> ids;
    for (std::string cursor;;) {
      const Json page = read("catalog.kivora.example/v1/search/items/details?" + query + "&limit=30" + cursor);
      for (const Json& item : page["data"].items()) ids.push_back(*item["id"].id());
      if (page["nextPageCursor"].isNull()) return ids;
      cursor = "&cursor=" + *page["nextPageCursor"].text();
    }
  }
  Json buy(const std::string& id, int price, const std::string& seller, const std::string& copy = "",
           const UserId& buyer = "1001") {
    Json wish =
        Json::record({{"expectedCurrency", 1}, {"expectedPrice", std::to_string(price)}, {"expectedSellerId", seller}});
    if (!copy.empty()) wish.set("userAssetId", copy);
    return ask("POST", "economy.kivora.example/v1/purchases/products/6" + id, wish.dump(), buyer);
  }
  Json resellers(const std::string& id) { return read(ECONOMY + id + "/resellers?limit=10")["data"]; }

  const std::string ECONOMY = "economy.kivora.example/v1/assets/";
  site::Site site;
  Rig rig;
};

TEST_F(Catalog, ShelvesHoldWhatTheyAreCalledAndSearchesFindByName) {
  for (const char* subcategory : {"Hats", "Shirts", "Tshirts", "Bundles", "AnimationBundles", "EmoteAnimations"}) {
    const auto ids = found("category=Featured&subcategory=" + std::string(subcategory));
    ASSERT_FALSE(ids.empty()) << subcategory;
    for (const std::string& id : ids) EXPECT_EQ(site.world.items.at(id).type, site.world.items.at(ids[0]).type);
  }
  for (const char* category : {"Featured", "Collectibles", "CommunityCreations", "BodyParts", "Accessories", "Clothing",
                               "Gear", "AvatarAnimations"}) {
    const auto ids = found("category=" + std::string(category));
    EXPECT_GT(ids.size(), 10u) << category;
    EXPECT_EQ(std::set<std::string>(ids.begin(), ids.end()).size(), ids.size()) << category;
  }
  EXPECT_EQ(found("model.category=All&model.keyword=paper%20BOAT"), std::vector<std::string>{"10004"});
  EXPECT_TRUE(found("model.category=All&model.keyword=zzz").empty());
}

TEST_F(Catalog, ABoughtThingIsPaidAndTheirs) {
  EXPECT_EQ(details("10006")["isPurchasable"], Json(true));
  EXPECT_EQ(buy("10006", 60, "1004")["balanceAfterSale"], Json(250));
  EXPECT_EQ(details("10006")["owned"], Json(true));
  EXPECT_EQ(details("10006")["isPurchasable"], Json(false));
  site.world.user().tokka = 1000;
  buy("10347", 350, "1011");  // a body: with its parts and its outfit
  for (const Json& part : details("10347", "Bundle")["bundledItems"].items()) EXPECT_EQ(part["owned"], Json(true));
  EXPECT_EQ(read("avatar.kivora.example/v1/users/1001/outfits?isEditable=false")["data"].items()[0]["name"],
            Json("The Night Gardener"));
}

TEST_F(Catalog, APurchaseIsRefusedForAReason) {
  const std::tuple<const char*, int, const char*, const char*> cases[] = {
      {"10001", 0, "1501", "AlreadyOwn"},    {"10007", 139, "1511", "InvalidRequest"},
      {"10007", 140, "1", "InvalidRequest"}, {"10010", 220, "1506", ""},
      {"10059", 65, "1", "InvalidRequest"},  {"10347", 350, "1011", "NotEnoughTokka"},
      {"10147", 35, "1", "NotForSale"},      {"10111", 35, "1", "PurchaseDisabled"},
      {"10254", 65, "1", "UnknownFailure"},  {"10187", 85, "1", "TooManyPurchases"},
      {"10266", 20, "1", "Unauthorized"},    {"855776103", -1, "1501", "NotForSale"},
      {"10041", 2400, "1013", "NotForSale"}};  // without saying whose
  for (const auto& [id, price, seller, reason] : cases) EXPECT_EQ(buy(id, price, seller)["reason"], Json(reason)) << id;
  EXPECT_EQ(buy("10347", 350, "1011")["shortfallPrice"], Json(260));
  EXPECT_EQ(buy("10218", 5, "1", "", "1051")["reason"], Json("Under13"));
  EXPECT_EQ(buy("10218", 5, "1")["reason"], Json("InvalidRequest"));
}

TEST_F(Catalog, PeopleSellRareThingsToEachOther) {
  const std::string own = ECONOMY + "10042/users/1001/resellable-copies";
  const std::string copy = *read(own)["data"].items().at(0)["userAssetId"].id();
  const auto askFor = [&](const char* price) {
    return ask("PATCH", ECONOMY + "10042/resellable-copies/" + copy, R"({"price":)" + std::string(price) + "}");
  };
  EXPECT_EQ(resellers("10042").items().size(), 10u);
  askFor("15");
  const Json cheapest = resellers("10042").items().at(0);
  EXPECT_EQ(cheapest["userAssetId"].id(), copy);
  EXPECT_EQ(details("10042")["lowestPrice"], Json(15));
  askFor(R"("")");
  EXPECT_NE(resellers("10042").items().at(0)["userAssetId"].id(), copy);
  for (const char* price : {"0", "-3", "1.5", "null", "99999999999"}) EXPECT_TRUE(askFor(price)["errors"].isList());
  askFor("15");

  site.world.people.at("1002").tokka = 20;
  EXPECT_EQ(buy("10042", 15, "1001", copy, "1001")["reason"], Json("AlreadyOwn"));
  EXPECT_EQ(buy("10042", 14, "1001", copy, "1002")["reason"], Json("InvalidRequest"));
  EXPECT_EQ(buy("10042", 15, "1001", copy, "1002")["purchased"], Json(true));
  EXPECT_EQ(site.world.user().tokka, 310 + 10);  // less 4.5, rounded up
  EXPECT_EQ(read(own)["data"].items().size(), 2u);
  EXPECT_TRUE(site::owns(site.world.user(), "10042"));
  EXPECT_EQ(buy("10042", 15, "1001", copy, "1003")["reason"], Json("NotForSale"));
}

TEST_F(Catalog, WhoSellsTheirLastOneTakesItOff) {
  std::vector<std::string> told;
  const Connection listener = rig.host().native.event.connect(
      [&](const std::string&, const std::string& type, const std::string&) { told.push_back(type); });
  const std::string own =
      read(ECONOMY + "10242/users/1001/resellable-copies")["data"].items().at(0)["userAssetId"].id().value();
  const site::Copy copy = site.world.copies.at(own);
  site.world.user().avatar.items.push_back(copy.item);
  site.world.people.at("1002").tokka = copy.price;
  buy(copy.item, copy.price, "1001", copy.id, "1002");
  rig.advance(1);
  EXPECT_EQ(told, std::vector<std::string>{"Revoke"});
  EXPECT_NE(site.world.user().avatar.items.back(), copy.item);
}

TEST_F(Catalog, TheLastNumberedOnesAreSoldOnFromThenOn) {
  site::Person& user = site.world.user();
  site.world.items.at("10040").copiesLeft = 1;
  user.tokka = 2000;
  EXPECT_EQ(buy("10040", 1250, "1006")["purchased"], Json(true));
  EXPECT_EQ(details("10040")["unitsAvailableForConsumption"], Json(0));
  EXPECT_EQ(details("10040")["priceStatus"], Json("NoResellers"));
  EXPECT_EQ(read(ECONOMY + "10040/users/1001/resellable-copies")["data"].items().at(0)["serialNumber"], Json(100));
}

TEST_F(Catalog, FavoritesAreNullWhereThereIsNone) {
  const std::string path = "catalog.kivora.example/v1/favorites/users/1001/bundles/10347/favorite";
  const Json before = details("10347", "Bundle")["favoriteCount"];
  EXPECT_TRUE(read(path).isNull());
  EXPECT_FALSE(ask("POST", path).isNull());
  EXPECT_FALSE(read(path).isNull());
  EXPECT_EQ(details("10347", "Bundle")["favoriteCount"], Json(*before.integer() + 1));
  EXPECT_FALSE(ask("DELETE", path).isNull());
  EXPECT_TRUE(read(path).isNull());
}

TEST_F(Catalog, RecommendationsAreOfOneKindAndNotYetTheirs) {
  const auto recommended = [&](const std::string& with) {
    std::set<std::string> ids;
    const Json reply = read("inventory.kivora.example/v2/recommendations/8/?numItems=6&contextAssetId=" + with);
    for (const Json& entry : reply["data"].items()) ids.insert(*entry["item"]["assetId"].id());
    return ids;
  };
  const std::set<std::string> first = recommended("10004");
  EXPECT_EQ(first.size(), 6u);
  EXPECT_NE(first, recommended("10012"));
  for (const std::string& id : first) {
    EXPECT_EQ(site.world.items.at(id).type, "Hat");
    EXPECT_FALSE(site::owns(site.world.user(), id));
  }
}

}  // namespace
