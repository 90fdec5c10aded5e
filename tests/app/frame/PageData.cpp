#include "app/frame/thunks.h"
#include "tests/common/Client.h"

namespace {

class PageData : public Client {
 protected:
  RetrievalStatus fetch() {
    (void)app::thunks::FetchGamesPageData(session);
    EXPECT_EQ(status(), RetrievalStatus::Fetching);
    rig.advance(1);
    return status();
  }
  RetrievalStatus status() const { return app::thunks::FetchGamesPageData.GetFetchingStatus(store.state()); }
};

TEST_F(PageData, APageWithoutOneOfItsSortsCanBeSeen) {
  rig.answer("GET", "https://games.*/v1/games/list?sortToken=sort-Popular&*", {httpReply(400, "{}")});
  EXPECT_EQ(fetch(), RetrievalStatus::Done);
}

TEST_F(PageData, APageDoesNotWaitForABusySort) {
  rig.answer("GET", "https://games.*/v1/games/list?sortToken=sort-Popular&*", {httpReply(503, "")});
  EXPECT_EQ(fetch(), RetrievalStatus::Done);
}

TEST_F(PageData, APageWithNothingToShowHasFailed) {
  rig.answer("GET", "https://games.*/v1/games/list?*", {httpReply(400, "{}")});
  EXPECT_EQ(fetch(), RetrievalStatus::Failed);
}

TEST_F(PageData, HomeDoesNotWaitForWhereTheFriendsAre) {
  rig.answer("POST", "*presence/users", 503, "{}");
  (void)app::thunks::FetchHomePageData(session);
  rig.advance(1);
  EXPECT_EQ(app::thunks::FetchHomePageData.GetFetchingStatus(store.state()), RetrievalStatus::Done);
}

}  // namespace
