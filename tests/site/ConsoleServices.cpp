#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"

namespace {

// What the console asks: mostly the older site, by place.
class ConsoleServices : public testing::Test {
 protected:
  HttpReply ask(const std::string& method, const std::string& address, const std::string& body = "") {
    return site.answer({.method = method, .url = "https://" + address, .body = body, .authenticated = true})->reply;
  }
  Json read(const std::string& address) { return Json::parse(ask("GET", address).Body); }
  Json post(const std::string& address, const std::string& body = "") {
    return Json::parse(ask("POST", address, body).Body);
  }
  Json votes(const char* place) {
    return read(SITE + "PlaceItem/GameDetailsVotingPanelJson?placeId=" + place)["VotingModel"];
  }

  const std::string SITE = "www.kivora.example/";
  site::Site site;
  Rig rig;
};

TEST_F(ConsoleServices, VotesAndFavoritesAreThoseOfTheApp) {
  const std::int64_t before = *votes("2001")["UpVotes"].integer();
  EXPECT_EQ(post(SITE + "voting/vote?assetId=2001&vote=true", "vote")["Success"], Json(true));
  EXPECT_EQ(votes("2001")["UpVotes"], Json(before + 1));
  EXPECT_EQ(votes("2001")["UserVote"], Json(true));
  EXPECT_EQ(read("games.kivora.example/v1/games/3001/votes/user")["userVote"], Json(true));
  post(SITE + "voting/vote?assetId=2001&vote=nil", "vote");
  EXPECT_TRUE(votes("2001")["UserVote"].isNull());
  EXPECT_EQ(votes("2001")["UpVotes"], Json(before));

  EXPECT_EQ(post(SITE + "voting/vote?assetId=2004&vote=true", "vote")["ModalType"], Json("PlayGame"));
  site.world.play("2004");
  EXPECT_EQ(post(SITE + "voting/vote?assetId=2004&vote=true", "vote")["Success"], Json(true));

  const auto isFavorite = [&] { return read(SITE + "places/api-get-details?assetId=2012")["IsFavoritedByUser"]; };
  EXPECT_EQ(isFavorite(), Json(false));
  post(SITE + "favorite/toggle?assetID=2012", "favoriteToggle");
  EXPECT_EQ(isFavorite(), Json(true));
}

TEST_F(ConsoleServices, WhoChangesTheirMindTooOftenWaitsAMinute) {
  const auto toggle = [&] { return post(SITE + "favorite/toggle?assetID=2012", "favoriteToggle"); };
  int served = 0;
  while (toggle()["success"] == Json(true)) ++served;
  EXPECT_GE(served, 10);
  EXPECT_TRUE(toggle()["message"].isText());
  EXPECT_EQ(post(SITE + "voting/vote?assetId=2001&vote=true", "vote")["ModalType"], Json("FloodCheckThresholdMet"));
  rig.advance(61);
  EXPECT_EQ(toggle()["success"], Json(true));
}

TEST_F(ConsoleServices, ListsAreCalledAsTheDeviceSpeaks) {
  const auto first = [&](const char* language) {
    rig.host().locale.system = language;
    const Json sorts = read("games.kivora.example/v1/games/sorts?gameSortsContext=GamesAllSorts")["sorts"];
    return sorts.items().front()["displayName"].text().value_or("");
  };
  EXPECT_EQ(first("de-de"), "Weiterspielen");
  EXPECT_EQ(first("xx-xx"), "Continue Playing");
}

TEST_F(ConsoleServices, PagesOfACuratedListNameEachOther) {
  std::set<std::string> seen;
  std::size_t count = 0;
  std::string address = SITE + "games/set?GameSetTargetId=5&MaxRows=50";
  while (!address.empty()) {
    const Json page = read(address);
    for (const Json& game : page["data"].items()) seen.insert(*game["PlaceID"].id()), ++count;
    address = *page["paging"]["nextUrl"].text();
    if (!address.empty()) address = address.substr(std::string("https://").size());
  }
  EXPECT_EQ(count, site.world.sorts.at(4).games.size());
  EXPECT_EQ(seen.size(), count);
}

TEST_F(ConsoleServices, APackageIsWornWhenItsPartsAre) {
  site.world.user().tokka = 1000;
  const std::string parts = ask("GET", "inventory.kivora.example/v1/packages/10347/assets").Body;
  const std::string wearing = "avatar.kivora.example/v1/users/1001/currently-wearing";
  const Json bundle = read("catalog.kivora.example/v1/bundles/10347/details");
  const auto packages = [&] {
    return read(SITE + "users/inventory/list-json?userId=1001&assetTypeId=32&pageNumber=1")["Data"]["Items"]
        .items()
        .size();
  };
  const std::size_t before = packages();
  EXPECT_EQ(post(SITE + "API/Item.ashx?rqtype=purchase&productID=" + *bundle["product"]["id"].id() +
                 "&expectedCurrency=1&expectedPrice=350&expectedSellerID=" +
                 *bundle["creator"]["id"].id())["TransactionVerb"],
            Json("bought"));
  EXPECT_EQ(packages(), before + 1);
  post("avatar.kivora.example/v1/avatar/set-wearing-assets", parts);
  EXPECT_EQ(ask("GET", wearing).Body, parts);
}

TEST_F(ConsoleServices, APictureIsShownWhenItIsDrawnAndApproved) {
  const auto state = [&](const std::string& address) { return read(address + "&width=100&height=100&format=png"); };
  const std::string own = SITE + "avatar-thumbnail/json?userId=1001";
  EXPECT_EQ(state(own)["Final"], Json(true));
  post("avatar.kivora.example/v1/avatar/set-body-colors", R"({"headColorId":301})");
  EXPECT_EQ(state(own)["Final"], Json(false));
  rig.advance(1);
  EXPECT_EQ(state(own)["Final"], Json(true));

  const std::string icon = "assetgame.kivora.example/asset-thumbnail/json?assetId=2001";
  EXPECT_EQ(state(icon)["SubstitutionType"], Json(0));
  site.world.assetReviews["2001"] = "ReviewPending";
  EXPECT_EQ(state(icon)["SubstitutionType"], Json(2));
}

TEST_F(ConsoleServices, NamesAndPasswordsAreJudgedInWords) {
  const std::string names = "accountsettings.kivora.example/v1/xbox/is-username-valid?username=";
  EXPECT_EQ(read(names + "AdaPilot")["isValid"], Json(true));
  EXPECT_EQ(read(names + "mirastone")["errorMessage"], Json("This username is already in use."));
  EXPECT_EQ(post("api.kivora.example/signup/is-password-valid", R"({"username":"Ada","password":"123"})")["IsValid"],
            Json(false));
}

TEST_F(ConsoleServices, CrossPlayStaysAsItIsSet) {
  const std::string status = "api.kivora.example/user/CrossPlayStatus";
  EXPECT_EQ(read(status)["isEnabled"], Json(true));
  post(status + "?isEnabled=false");
  EXPECT_EQ(read(status)["isEnabled"], Json(false));
}

}  // namespace
