#include "app/game_details/thunks.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "tests/common/Client.h"

namespace {

class GameDetailsThunks : public Client {
 protected:
  void fetch() {
    (void)app::thunks::FetchGameDetailsPageData(session, game);
    rig.advance(1);
  }
  RetrievalStatus status() const {
    return app::thunks::FetchGameDetailsPageData.GetFetchingStatus(store.state(), game);
  }

  const UniverseId game = "3001";
};

TEST_F(GameDetailsThunks, APageNeedsTheDetailsAndGetsTheRest) {
  rig.answer("GET", "https://games.*/votes", {httpReply(400, "{}")});
  rig.answer("GET", "https://games.*/v1/games?universeIds=*", {httpReply(400, "{}")}, 1);
  fetch();
  EXPECT_EQ(status(), RetrievalStatus::Failed);
  fetch();
  EXPECT_EQ(status(), RetrievalStatus::Done);
  EXPECT_EQ(valueOf(slices::GameDetails).get(game)->id, game);
  EXPECT_TRUE(valueOf(slices::PlayabilityStatus).get(game).isPlayable);
  EXPECT_TRUE(valueOf(slices::GamesProductInfo).contains(game));
  EXPECT_FALSE(valueOf(slices::GameMedia).get(game).empty());
  EXPECT_FALSE(valueOf(slices::RecommendedGameEntries).get(game).empty());
  EXPECT_TRUE(valueOf(slices::UserGameVotes).contains(game));
  EXPECT_TRUE(valueOf(slices::GameFollowings).get(game).isFollowed);
  EXPECT_EQ(::thunks::FetchGameVotes.GetFetchingStatus(store.state(), game), RetrievalStatus::Failed);
}

TEST_F(GameDetailsThunks, WhoHasPlayedSinceTheLastVisitMayVote) {
  site.world.user().played.clear();
  fetch();
  EXPECT_FALSE(valueOf(slices::UserGameVotes).get(game).canVote);
  site.world.play("2001");
  fetch();
  EXPECT_TRUE(valueOf(slices::UserGameVotes).get(game).canVote);
}

}  // namespace
