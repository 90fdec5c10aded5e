#include "common/games/requests.h"

#include "common/account/requests.h"
#include "tests/common/Client.h"

namespace {

using RequestsTest = Client;

TEST_F(RequestsTest, GamesComeInSortsAndSearches) {
  const auto sorts = result(requests::GamesGetSorts(networking, Constants::GameSortGroups::HomeGames));
  ASSERT_FALSE(sorts.empty());
  const GamesList page = result(requests::GamesGetList(networking, {.sortToken = sorts.back().token, .maxRows = 5}));
  EXPECT_EQ(page.games.size(), 5u);
  EXPECT_TRUE(page.hasMoreRows);
  EXPECT_EQ(rig.requests().back().url, "https://games.kivora.example/v1/games/list?sortToken=" + sorts.back().token +
                                           "&startRows=0&maxRows=5&exclusiveStartId=0");
  EXPECT_EQ(result(requests::GamesGetList(networking, {.keyword = "raly", .isKeywordSuggestionEnabled = true}))
                .correctedKeyword,
            "rally");
  EXPECT_EQ(result(requests::GamesMultigetDetails(networking, {"3001", "3002"})).size(), 2u);
  EXPECT_THROW(result(requests::GamesMultigetDetails(networking, {})), Error);

  EXPECT_GE(result(requests::GamesGetAllSorts(networking)).size(), sorts.size());
  EXPECT_FALSE(result(requests::GamesGetAllFiltersGame(networking)).empty());
  EXPECT_FALSE(result(requests::GamesGetAllFiltersTime(networking)).empty());
  const GameFilter genre = result(requests::GamesGetAllFiltersGenre(networking)).at(0);
  const GamesList some = result(requests::GamesGetList(networking, {.keyword = "e", .genreFilter = genre.token}));
  ASSERT_FALSE(some.games.empty());
  const UniverseId first = some.games[0].universeId;
  EXPECT_EQ(result(requests::GamesMultigetDetails(networking, {first})).at(0).genre, genre.token);
}

TEST_F(RequestsTest, WhatAUserChangesIsThereAtTheNextQuestion) {
  result(requests::GamePostFavorite(networking, "3002", true));
  EXPECT_TRUE(result(requests::GameGetIsFavorite(networking, "3002")));
  result(requests::GamesPatchUserVotes(networking, "3002", VoteStatus::VotedDown));
  EXPECT_EQ(result(requests::GetUserGameVotes(networking, "3002")).userVote, "VotedDown");
  result(requests::GamesPatchUserVotes(networking, "3002", VoteStatus::NotVoted));
  EXPECT_EQ(result(requests::GetUserGameVotes(networking, "3002")).userVote, "NotVoted");
  result(requests::FollowingsDeleteFollow(networking, me, "3001"));
  EXPECT_FALSE(result(requests::FollowingsGetStatus(networking, me, "3001")).isFollowed);
  const auto subscriptions = result(requests::GetDevSubs(networking, me, DevSubStatus::Active, {}));
  ASSERT_FALSE(subscriptions.devSubs.empty());
  result(requests::DevSubsPatchDevSub(networking, subscriptions.devSubs[0].id, false));
  EXPECT_FALSE(result(requests::GetDevSubs(networking, me, DevSubStatus::Active, {})).devSubs[0].isAutoRenewing);
}

TEST_F(RequestsTest, SigningInEndsInTheAppASecondStepOrARefusal) {
  const auto login = [&](const char* name, const char* password) {
    return result(requests::Login(networking, requests::CredentialType::Username, name, password, {}));
  };
  EXPECT_EQ(login("MiraStone", "keep-the-light").userId, "1001");
  const LoginResult half = login("OakAndEmber", "long-walks");
  ASSERT_TRUE(half.hasTwoStepData());
  EXPECT_THROW(result(requests::VerifyTwoStep(networking, half, "000000", false)), RequestFailure);
  result(requests::VerifyTwoStep(networking, half, "123456", true));
  EXPECT_THROW(login("MiraStone", "wrong"), RequestFailure);
  rig.answer("POST", "https://auth.*/v1/login", {httpReply(200, R"({"message":"welcome"})")}, 1);
  EXPECT_THROW(login("MiraStone", "keep-the-light"), JsonError);  // signs nobody in
}

}  // namespace
