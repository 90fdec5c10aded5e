#include "common/search/actions.h"
#include "common/search/slices.h"
#include "common/search/thunks.h"
#include "tests/common/Client.h"

namespace {

class SearchTest : public Client {
 protected:
  SearchTest() { store.dispatch(actions::SetSearchParameters{"a", {.searchKeyword = "e"}}); }
  void search() { (void)thunks::ApiFetchSearchInGames(session, "a"); }
  void more() { (void)thunks::ApiFetchMoreOfSearchInGames(session, "a"); }
  Shared<SearchInGames> found() const { return valueOf(slices::SearchesInGames).get("a"); }
};

TEST_F(SearchTest, PagesAddUpAndARefreshBeginsAnew) {
  search();
  rig.advance(1);
  const std::size_t first = found()->entries.size();
  ASSERT_TRUE(found()->hasMoreRows);
  more();
  rig.advance(1);
  EXPECT_GT(found()->entries.size(), first);
  EXPECT_EQ(found()->rowsRequested, 80);
  more();  // meets the refresh
  search();
  rig.advance(1);
  EXPECT_EQ(found()->entries.size(), first);
}

TEST_F(SearchTest, NothingComesForAPageThatHasClosed) {
  search();
  store.dispatch(actions::SetSearchInGamesStatus{"a", SearchStatus::Removed});
  rig.advance(1);
  EXPECT_FALSE(found());
}

}  // namespace
