#include <gtest/gtest.h>

#include "engine/Host.h"
#include "engine/Rig.h"
#include "site/Site.h"
#include "site/wardrobes.h"

namespace {

// The services of the avatar, asked as the signed-in user.
class AvatarServices : public testing::Test {
 protected:
  HttpReply ask(const std::string& method, const std::string& address, const std::string& body = "") {
    return site.answer({.method = method, .url = "https://" + address, .body = body, .authenticated = true})->reply;
  }
  Json read(const std::string& address) { return Json::parse(ask("GET", address).Body); }
  HttpReply change(const std::string& what, const std::string& body) {
    return ask("POST", "avatar.kivora.example/v1/" + what, body);
  }
  Json avatar() { return read("avatar.kivora.example/v1/avatar"); }
  static std::vector<std::string> idsIn(const Json& list, const char* name = "id") {
    std::vector<std::string> ids;
    for (const Json& entry : list.items()) ids.push_back(entry[name].id().value_or(""));
    return ids;
  }

  site::Site site;
  Rig rig;
};

TEST_F(AvatarServices, WhatIsSavedIsThereAtTheNextRead) {
  change("avatar/set-player-avatar-type", R"({"playerAvatarType":"R6"})");
  change("avatar/set-scales", R"({"height":"1.0500","width":"0.7000","head":"0.9500","depth":"0.8500"})");
  change("avatar/set-body-colors", R"({"headColorId":301,"torsoColorId":302})");
  change("avatar/set-wearing-assets", R"({"assetIds":["10002","10057"]})");
  change("emotes/set-all-emotes", R"([{"assetId":"10324","position":3}])");
  const Json now = avatar();
  EXPECT_EQ(now["playerAvatarType"], Json("R6"));
  EXPECT_EQ(now["scales"]["height"].number(), 1.05);
  EXPECT_EQ(now["scales"]["bodyType"].number(), 0);
  EXPECT_EQ(now["bodyColors"]["headColorId"], Json(301));
  EXPECT_EQ(now["bodyColors"]["leftArmColorId"], Json(194));
  EXPECT_EQ(idsIn(now["assets"]), (std::vector<std::string>{"10002", "10057"}));
  EXPECT_EQ(now["assets"].items().at(1)["assetType"]["id"], Json(41));
  EXPECT_EQ(now["emotes"].items().at(0)["position"], Json(3));
  EXPECT_EQ(idsIn(read("avatar.kivora.example/v1/recent-items/All/list")["data"]).front(), "10057");
}

TEST_F(AvatarServices, WhatAnAvatarCannotHaveIsRefused) {
  const Json before = avatar();
  const std::pair<const char*, const char*> wishes[] = {
      {"avatar/set-player-avatar-type", R"({"playerAvatarType":"R7"})"},
      {"avatar/set-scales", R"({"width":"0.8000","height":"1.0501"})"},
      {"avatar/set-scales", R"({"tail":"1.0000"})"},
      {"avatar/set-body-colors", R"({"torsoColorId":302,"headColorId":7})"},
      {"avatar/set-wearing-assets", R"({})"},
      {"emotes/set-all-emotes", R"([{"assetId":"10324","position":9}])"},
      {"emotes/set-all-emotes", R"([{"assetId":"10001","position":1}])"}};
  for (const auto& [what, body] : wishes) EXPECT_EQ(change(what, body).StatusCode, 400) << body;
  EXPECT_EQ(avatar(), before);
  const Json reply = Json::parse(change("avatar/set-wearing-assets", R"({"assetIds":[10001,10006,1]})").Body);
  EXPECT_EQ(reply.dump(), R"({"success":false,"invalidAssetIds":[10006,1]})");  // not theirs
  EXPECT_EQ(idsIn(avatar()["assets"]), std::vector<std::string>{"10001"});
}

TEST_F(AvatarServices, OwnedThingsComeInPages) {
  const std::string hats = "inventory.kivora.example/v2/users/1001/inventory/8/?sortOrder=Desc&limit=25&cursor=";
  std::set<std::string> seen;
  std::vector<std::size_t> sizes;
  for (std::string cursor; sizes.size() < 9;) {
    const Json page = read(hats + cursor);
    const std::vector<std::string> ids = idsIn(page["data"], "assetId");
    seen.insert(ids.begin(), ids.end());
    sizes.push_back(ids.size());
    if (page["nextPageCursor"].isNull()) break;
    cursor = *page["nextPageCursor"].text();
  }
  EXPECT_EQ(sizes, (std::vector<std::size_t>{25, 25, 12}));
  EXPECT_EQ(seen.size(), 62u);
  EXPECT_EQ(ask("GET", "inventory.kivora.example/v2/users/1002/inventory/8/?cursor=").StatusCode, 403);
  const Json older = read("www.kivora.example/users/inventory/list-json?assetTypeId=8&itemsPerPage=25&userId=1001");
  EXPECT_EQ(older["Data"]["Items"].items().size(), 25u);
  EXPECT_EQ(older["Data"]["nextPageCursor"], Json("25"));
}

TEST_F(AvatarServices, ALookBecomesAnOutfit) {
  std::vector<std::string> told;
  const Connection listener = rig.host().native.event.connect(
      [&](const std::string& space, const std::string&, const std::string& detail) { told.push_back(space + detail); });
  const auto create = [&](const std::string& name) {
    return change("outfits/create",
                  R"({"name":")" + name +
                      R"(","assetIds":["10002"],"playerAvatarType":"R15","bodyColors":{"headColorId":301},)"
                      R"("scale":{"height":"1.0500"}})");
  };
  const std::string outfits = "avatar.kivora.example/v1/users/1001/outfits?itemsPerPage=25&page=";
  const std::int64_t before = *read(outfits + "1&isEditable=")["total"].integer();
  const std::string id = *Json::parse(create("Rainy Tuesday").Body)["id"].id();
  rig.advance(1);
  ASSERT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0],
            "AvatarOutfitOwnershipNotifications{\"UserOutfitId\":" + id + R"(,"Type":"Grant","SequenceNumber":1})");
  const Json page = read(outfits + "1&isEditable=");
  EXPECT_EQ(page["total"], Json(before + 1));
  EXPECT_EQ(idsIn(page["data"]).front(), id);
  const Json outfit = read("avatar.kivora.example/v1/outfits/" + id + "/details");
  EXPECT_EQ(outfit["scale"]["height"].number(), 1.05);
  EXPECT_EQ(outfit["bodyColors"]["headColorId"], Json(301));
  EXPECT_EQ(idsIn(outfit["assets"]), std::vector<std::string>{"10002"});

  EXPECT_EQ(change("outfits/" + id + "/wear", "").StatusCode, 200);
  EXPECT_EQ(idsIn(avatar()["assets"]), std::vector<std::string>{"10002"});
  EXPECT_EQ(change("outfits/7044/wear", "").StatusCode, 403);  // of a bundle that is not theirs

  const auto refusal = [&](const std::string& name) {
    return Json::parse(create(name).Body)["errors"].items().at(0)["code"];
  };
  EXPECT_EQ(refusal("   "), Json(4));
  EXPECT_EQ(refusal("Oh fiddlesticks"), Json(4));
  for (int i = 0; i < 9; ++i) create("More");
  EXPECT_EQ(refusal("One too many"), Json(1));
  EXPECT_EQ(idsIn(read(outfits + "9&isEditable=")["data"]).size(), 0u);
  EXPECT_EQ(idsIn(read(outfits + "1&isEditable=false")["data"]).size(), 3u);  // of owned characters
}

TEST_F(AvatarServices, WhatIsTakenAwayComesOff) {
  site::Person& user = site.world.user();
  site::revoke(user, site.world.items.at("10001"), site.world);
  EXPECT_FALSE(site::owns(user, "10001"));
  const std::vector<std::string> worn = idsIn(avatar()["assets"]);
  EXPECT_EQ(std::count(worn.begin(), worn.end(), "10001"), 0);
}

TEST_F(AvatarServices, WhoeverSignsUpIsDressedAsChosenAndHasMoreToWear) {
  const std::string start = "auth.kivora.example/v3/signup";
  for (const Json& offer : read(start + "/bundles")["data"].items()) {
    const std::string bundle = offer["bundleId"].id().value_or(""), outfit = offer["userOutfitId"].id().value_or("");
    const Json account = Json::record({{"username", "Ada" + bundle},
                                       {"password", "sail-away"},
                                       {"birthdate", "2005-3-5T12:00:00.000Z"},
                                       {"bundleId", bundle}});
    ask("POST", start, account.dump());
    const Json worn = avatar()["assets"];
    EXPECT_EQ(idsIn(worn), idsIn(read("avatar.kivora.example/v1/outfits/" + outfit + "/details")["assets"]));
    std::set<std::string> types;
    for (const Json& thing : worn.items()) types.insert(thing["assetType"]["name"].text().value_or(""));
    for (const char* type : {"Hair", "Shirt", "Pants"}) EXPECT_TRUE(types.contains(type)) << bundle << type;
    const std::string hats = "inventory.kivora.example/v2/users/" + site.world.userId + "/inventory/8/";
    EXPECT_GT(read(hats + "?limit=25&cursor=")["data"].items().size(), 1u);
  }
}

}  // namespace
