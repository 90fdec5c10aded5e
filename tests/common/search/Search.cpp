#include "common/search/actions.h"
#include "common/search/slices.h"
#include "common/search/thunks.h"
#include "tests/common/Client.h"

namespace {

class SearchTest : public Client {
 protected:
  SearchTest() { store.dispatch(actions::SetSearchParameters{"a", {.searchKeyword = "e"}}); }
  void search(bool isAppending) { (void)thunks::ApiFetchSearchInGames(store, networking, "a", isAppending); }
  Shared<SearchInGames> found() const { return valueOf(slices::SearchesInGames).get("a"); }
  SearchRetrievalStatus status() const { return valueOf(slices::SearchesInGamesStatus).get("a"); }
};

TEST_F(SearchTest, PagesAddUpAndARefreshBeginsAnew) {
  search(false);
  rig.advance(1);
  const std::size_t first = found()->entries.size();
  ASSERT_TRUE(found()->hasMoreRows);
  search(true);
  rig.advance(1);
  EXPECT_GT(found()->entries.size(), first);
  EXPECT_EQ(found()->rowsRequested, 80);
  search(true);  // meets the refresh
  search(false);
  rig.advance(1);
  EXPECT_EQ(found()->entries.size(), first);
  EXPECT_EQ(status(), SearchRetrievalStatus::Done);
}

TEST_F(SearchTest, NothingComesForAPageThatHasClosed) {
  search(false);
  store.dispatch(actions::SetSearchInGamesStatus{"a", SearchRetrievalStatus::Removed});
  rig.advance(1);
  EXPECT_FALSE(found());
  EXPECT_EQ(status(), SearchRetrievalStatus::Removed);
}

}  // namespace
