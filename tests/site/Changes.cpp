#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"

namespace {

// What the user changes is there at the next question.
class Changes : public testing::Test {
 protected:
  Json ask(const std::string& method, const std::string& address, const std::string& body = "") {
    const auto answer =
        site.answer({.method = method, .url = "https://" + address, .body = body, .authenticated = true});
    return Json::parse(answer->reply.Body);
  }
  Json read(const std::string& address) { return ask("GET", address); }
  std::vector<std::string> listed(const std::string& query) {  // universes
    std::vector<std::string> ids;
    for (const Json& game : read(GAMES + "list?" + query)["games"].items()) ids.push_back(*game["universeId"].id());
    return ids;
  }

  const std::string GAMES = "games.kivora.example/v1/games/";
  site::Site site;
  Rig rig;
};

TEST_F(Changes, VotesCountOnceAndCanBeTakenBack) {
  const auto upVotes = [&] { return *read(GAMES + "3001/votes")["upVotes"].integer(); };
  const auto before = upVotes();
  ask("PATCH", GAMES + "3001/user-votes", R"({"vote":true})");
  ask("PATCH", GAMES + "3001/user-votes", R"({"vote":true})");
  EXPECT_EQ(upVotes(), before + 1);
  EXPECT_EQ(read(GAMES + "3001/votes/user")["userVote"], Json(true));
  ask("PATCH", GAMES + "3001/user-votes", R"({"vote":"null"})");
  EXPECT_EQ(upVotes(), before);
  EXPECT_EQ(read(GAMES + "3001/votes/user")["userVote"], Json());
  EXPECT_EQ(read(GAMES + "3004/votes/user")["reasonForNotVoteable"], Json("PlayGame"));  // never played
}

TEST_F(Changes, FavoritesStandInTheirSortTheLatestFirst) {
  ask("POST", GAMES + "3012/favorites", R"({"isFavorited":true})");
  EXPECT_EQ(listed("sortToken=sort-MyFavorite").front(), "3012");
  ask("POST", GAMES + "3012/favorites", R"({"isFavorited":false})");
  EXPECT_EQ(listed("sortToken=sort-MyFavorite").front(), "3001");
  EXPECT_EQ(read(GAMES + "3012/favorites")["isFavorited"], Json(false));
}

TEST_F(Changes, ABoughtGameIsPaidAndPlayable) {
  const std::string products = "economy.kivora.example/v1/purchases/products/";
  const auto purchase = [&](const char* product, int price, int seller) {
    const Json detail = Json::record({{"expectedCurrency", 1}, {"expectedPrice", price}, {"expectedSellerId", seller}});
    return ask("POST", products + product, detail.dump());
  };
  const auto isPlayable = [&] {
    return read(GAMES + "multiget-playability-status?universeIds=3116")["data"].items().at(0)["isPlayable"];
  };
  EXPECT_EQ(isPlayable(), Json(false));
  EXPECT_EQ(purchase("63116", 25, 1044)["purchased"], Json(true));
  EXPECT_EQ(isPlayable(), Json(true));
  EXPECT_EQ(read("economy.kivora.example/v1/users/1001/currency")["tokka"], Json(285));
  EXPECT_EQ(purchase("63116", 25, 1044)["reason"], Json("AlreadyOwn"));
  const Json refused = purchase("63050", 400, 1045);
  EXPECT_EQ(refused["purchased"], Json(false));
  EXPECT_EQ(refused["shortfallPrice"], Json(115));
}

TEST_F(Changes, PagesOfASortFollowOneAnother) {
  std::vector<std::string> all;
  for (int row = 0; row < 61; row += 20) {
    for (const std::string& id : listed("sortToken=sort-Recommended&maxRows=20&startRows=" + std::to_string(row)))
      all.push_back(id);
  }
  EXPECT_EQ(all, listed("sortToken=sort-Recommended&maxRows=100"));
  EXPECT_EQ(all.size(), 61u);
}

TEST_F(Changes, ASearchForgivesATypo) {
  EXPECT_EQ(listed("keyword=lighthouse%20keep"), std::vector<std::string>{"3001"});
  EXPECT_EQ(read(GAMES + "list?keyword=lihgthouse")["correctedKeyword"], Json("lighthouse"));
  EXPECT_TRUE(listed("keyword=lihgthouse&isKeywordSuggestionEnabled=false").empty());
  EXPECT_EQ(read(GAMES + "list?keyword=comet")["suggestedKeyword"], Json("comets"));
  EXPECT_EQ(read(GAMES + "list?keyword=fox")["suggestedKeyword"], Json());  // and not "for"
}

}  // namespace
