#include "common/games/gameThunks.h"

#include "common/games/actions.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/toasts/slices.h"
#include "tests/common/Client.h"

namespace {

class GameThunks : public Client {
 protected:
  void vote(VoteStatus status) { (void)thunks::PatchUserVotes(session, "3001", status), rig.advance(1); }
  GameVotes votes() const { return valueOf(slices::GameVotes).get("3001"); }
  bool isFavorite() const { return valueOf(slices::GameFavorites).get("3002"); }
  bool isHeld() { return result(requests::GameGetIsFavorite(networking, "3002")); }
  std::string userVote() const { return valueOf(slices::UserGameVotes).get("3001").userVote; }
};

TEST_F(GameThunks, AVoteCountsOnceTheSiteHasTakenIt) {
  vote(VoteStatus::VotedUp);  // before anything is known of the game
  EXPECT_EQ(userVote(), "VotedUp");
  const GameVotes before = votes();
  vote(VoteStatus::VotedDown);
  EXPECT_EQ(votes(), (GameVotes{before.upVotes - 1, before.downVotes + 1}));
  vote(VoteStatus::NotVoted);
  EXPECT_EQ(votes(), (GameVotes{before.upVotes - 1, before.downVotes}));
  result(thunks::FetchGameVotes(session, "3001"));
  EXPECT_EQ(votes(), (GameVotes{before.upVotes - 1, before.downVotes}));  // as the site has counted

  rig.answer("PATCH", "https://games.*", {httpReply(403, "{}")});
  vote(VoteStatus::VotedUp);
  EXPECT_EQ(userVote(), "NotVoted");
  EXPECT_EQ(thunks::PatchUserVotes.GetFetchingStatus(store.state(), UniverseId("3001")), RetrievalStatus::Failed);
  EXPECT_TRUE(valueOf(slices::CurrentToastMessage));
}

TEST_F(GameThunks, AVoteWhoseAnswerIsLostCountsAsTheSiteSays) {
  vote(VoteStatus::VotedUp);
  rig.answer("PATCH", "https://games.*", {httpReply(200, "?")}, 1);
  rig.answer("GET", "*votes/user", 200, R"({"canVote":true,"userVote":false})");
  vote(VoteStatus::VotedDown);
  EXPECT_EQ(userVote(), "VotedDown");
  EXPECT_FALSE(valueOf(slices::CurrentToastMessage));
}

TEST_F(GameThunks, WhatTheUserLikesIsShownAtOnceAndKept) {
  thunks::SendGameFollow(session, "3002", true);
  thunks::GamePostFavorite(session, "3002", true);
  EXPECT_TRUE(valueOf(slices::GameFollowings).get("3002").isFollowed);
  EXPECT_TRUE(valueOf(slices::GameFavorites).get("3002"));
  rig.advance(1);
  thunks::SendGameFollow(session, "3001", false);
  rig.advance(1);
  for (const char* const game : {"3001", "3002"}) result(thunks::GameFollowings(session, game));
  EXPECT_TRUE(valueOf(slices::GameFollowings).get("3002").isFollowed);
  EXPECT_FALSE(valueOf(slices::GameFollowings).get("3001").isFollowed);
}

TEST_F(GameThunks, AnOlderAnswerLocksNoGameThatWasPaidForMeanwhile) {
  const UniverseId game = "3116";
  result(thunks::FetchGamePlayabilityAndProductInfo(session, game));
  EXPECT_FALSE(valueOf(slices::PlayabilityStatus).get(game).isPlayable);
  const auto late = thunks::ApiFetchPlayabilityStatus(session, game);
  store.dispatch(actions::SetPlayabilityStatus{{{game, {.universeId = game, .isPlayable = true}}}});
  result(late);
  EXPECT_TRUE(valueOf(slices::PlayabilityStatus).get(game).isPlayable);
}

TEST_F(GameThunks, TheListOfFavoritesFollows) {
  result(thunks::RefreshGameSorts(session, {Constants::GameSortGroups::HomeGames}, "MyFavorite"));
  const auto holds = [&](const UniverseId& game) {
    return std::ranges::count(valueOf(slices::GameSortsContents).get("MyFavorite")->entries, game,
                              &GameSortEntry::universeId) > 0;
  };
  for (const bool isFavorite : {true, false}) {
    thunks::GamePostFavorite(session, "3003", isFavorite);
    rig.advance(1);
    EXPECT_EQ(holds("3003"), isFavorite);
  }

  site.delay = 1;
  for (const char* const game : {"3003", "3004"}) {  // two lists are on their way together
    thunks::GamePostFavorite(session, game, true);
    rig.advance(0.5);
  }
  rig.advance(5);
  EXPECT_TRUE(holds("3003") && holds("3004"));

  rig.answer("GET", "*games/list*", 403, "");
  thunks::GamePostFavorite(session, "3003", false);
  rig.advance(5);
  const std::size_t before = rig.requests().size();
  rig.advance(60);
  EXPECT_EQ(rig.requests().size(), before) << "no is an answer";
}

TEST_F(GameThunks, ManyStarsAskForALateListNoMoreOftenThanOne) {
  result(thunks::RefreshGameSorts(session, {Constants::GameSortGroups::HomeGames}, "MyFavorite"));
  rig.answer("GET", "*games/list*", 503, "");
  for (const char* const game : {"3002", "3003", "3004", "3006"}) {
    thunks::GamePostFavorite(session, game, true);
    rig.advance(1);
  }
  rig.advance(300);
  const std::size_t before = rig.requests().size();
  rig.advance(60);
  EXPECT_LE(rig.requests().size(), before + 5);
}

TEST_F(GameThunks, TheSiteGetsTheLastWishAndSaysWhatHoldsWhenItsAnswerIsLost) {
  rig.answer("POST", "*3002/favorites", {httpReply(503, "{}")}, 1);
  thunks::GamePostFavorite(session, "3002", true);
  rig.advance(1);
  thunks::GamePostFavorite(session, "3002", false);  // while the first waits for its next try
  EXPECT_FALSE(isFavorite());
  rig.advance(5);
  EXPECT_FALSE(isFavorite());
  EXPECT_FALSE(isHeld());

  rig.answer("POST", "*3002/favorites", {httpReply(HttpProblem::TimedOut), httpReply(400, "{}")}, 2);
  rig.answer("GET", "*3002/favorites", {httpReply(500, "{}")}, 1);
  thunks::GamePostFavorite(session, "3002", true);
  rig.advance(3);
  EXPECT_TRUE(isFavorite());  // nobody knows better yet
  rig.advance(8);
  EXPECT_FALSE(isFavorite());
  EXPECT_TRUE(valueOf(slices::CurrentToastMessage));
}

TEST_F(GameThunks, AReplyThatIsOlderThanAWishDoesNotBringBackWhatHeldBefore) {
  site.delay = 1;
  (void)thunks::GameFavorites(session, "3002");
  rig.advance(0.5);
  thunks::GamePostFavorite(session, "3002", true);
  rig.advance(0.7);
  EXPECT_TRUE(isFavorite());
  (void)thunks::GameFavorites(session, "3002");
  rig.advance(3);
  EXPECT_TRUE(isFavorite());
}

TEST_F(GameThunks, AWishThatNobodyAnsweredEndsWithItsUser) {
  rig.answer("POST", "*3002/favorites", {httpReply(HttpProblem::TimedOut), httpReply(400, "{}")}, 2);
  rig.answer("GET", "*3002/favorites", {httpReply(400, "{}")}, 1);
  thunks::GamePostFavorite(session, "3002", true);
  rig.advance(3);
  endRequestSession(session);
  session.begin(me);
  thunks::GamePostFavorite(session, "3002", true);
  rig.advance(1);
  EXPECT_TRUE(isHeld());
}

TEST_F(GameThunks, AGameThatTheSiteDoesNotKnowHasFailed) {
  EXPECT_THROW(result(thunks::ApiFetchGameDetails(session, "99")), Failure);
  EXPECT_EQ(thunks::ApiFetchGameDetails.GetFetchingStatus(store.state(), UniverseId("99")), RetrievalStatus::Failed);
  EXPECT_FALSE(valueOf(slices::GameDetails).get("99"));
}

}  // namespace
