#include "common/account/thunks.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/thumbnails/slices.h"
#include "common/toasts/slices.h"
#include "common/toasts/thunks.h"
#include "tests/common/Client.h"

namespace {

using Constants::GameSortGroups;

class SortsTest : public Client {
 protected:
  GameSortContents contents(const std::string& sortName) const {
    return *valueOf(slices::GameSortsContents).get(sortName);
  }
};

TEST_F(SortsTest, AGroupBringsItsSortsAndTheirGamesPageByPage) {
  (void)thunks::RefreshGameSorts(session, {GameSortGroups::Games}, "");
  rig.advance(2);
  const std::vector<std::string> names = store.state()[slices::GameSortGroups].get(GameSortGroups::Games);
  ASSERT_FALSE(names.empty());
  const std::size_t first = contents("Popular").entries.size();
  EXPECT_GT(first, 0u);
  EXPECT_TRUE(store.state()[slices::Games].contains(contents("Popular").entries[0].universeId));
  EXPECT_TRUE(store.state()[slices::GameIcons].contains(contents("Popular").entries[0].universeId));

  (void)thunks::ApiFetchGamesInSort(session, "Popular", true, 10);
  rig.advance(1);
  EXPECT_EQ(contents("Popular").rowsRequested, Constants::DEFAULT_GAME_FETCH_COUNT + 10);
  EXPECT_GT(contents("Popular").entries.size(), first);
  EXPECT_NE(contents("Popular").entries[first].universeId, contents("Popular").entries[first - 1].universeId);
  result(thunks::RefreshGameSorts(session, {GameSortGroups::Games}, ""));
  EXPECT_EQ(contents("Popular").rowsRequested, Constants::DEFAULT_GAME_FETCH_COUNT + 10) << "Who is there stays there";
}

TEST_F(SortsTest, PicturesThatWereRefusedComeLater) {
  rig.answer("GET", "*games/icons*", {httpReply(500, "")}, 4);  // as often as one sort asks in a row
  (void)thunks::ApiFetchSortTokens(session, GameSortGroups::Games);
  rig.advance(1);
  (void)thunks::ApiFetchGamesData(session, "Popular");
  rig.advance(8);
  EXPECT_TRUE(valueOf(slices::GameIcons).empty());
  rig.advance(4);
  EXPECT_TRUE(valueOf(slices::GameIcons).contains(contents("Popular").entries[0].universeId));
}

TEST_F(SortsTest, ListsAskTogetherForPicturesThatAreRefusedUntilTheLogOut) {
  rig.answer("GET", "*games/icons*", 500, "");
  const auto asked = [&](double seconds) {
    const std::size_t before = rig.requests().size();
    rig.advance(seconds);
    return rig.requests().size() - before;
  };
  const auto refresh = [&] { return thunks::RefreshGameSorts(session, {GameSortGroups::Games}, ""); };
  result(refresh());
  const std::size_t once = asked(600);
  for (int i = 0; i < 3; ++i) result(refresh());
  EXPECT_LE(asked(600), once);
  thunks::ClearUserSpecificData(store);
  endRequestSession(session);
  EXPECT_EQ(asked(600), 0u);
}

TEST_F(SortsTest, PicturesComeSoonAfterALongRefusal) {
  rig.answer("GET", "*games/icons*", 500, "");
  result(thunks::RefreshGameSorts(session, {GameSortGroups::Games}, ""));
  rig.advance(600);
  rig.answer("GET", "*games/icons*", 200, R"({"data":[{"targetId":3001,"state":"Completed","imageUrl":"there"}]})");
  rig.advance(65);
  EXPECT_TRUE(valueOf(slices::GameIcons).contains("3001"));
}

TEST_F(SortsTest, APageThatMeetsARefreshComesAllTheSameWithoutAGap) {
  result(thunks::RefreshGameSorts(session, {GameSortGroups::Games}, ""));
  const auto more = [&] { return thunks::ApiFetchGamesInSort(session, "Popular", true, 10); };
  const auto expectAll = [&] {
    const GameSortContents found = contents("Popular");
    result(thunks::ApiFetchGamesInSort(session, "Popular", false, found.rowsRequested));
    EXPECT_EQ(found, contents("Popular"));
  };
  result(more());
  (void)thunks::ApiFetchGamesData(session, "Popular");
  result(more());
  expectAll();

  result(thunks::ApiFetchGamesData(session, "Popular"));
  (void)more();
  result(thunks::RenewGamesInSort(session, "Popular"));
  expectAll();
}

TEST_F(SortsTest, AFailureLeavesWhatWasThereAndSaysSo) {
  (void)thunks::RefreshGameSorts(session, {GameSortGroups::Games}, "");
  rig.advance(2);
  const std::size_t before = contents("Popular").entries.size();
  rig.answer("GET", "https://games.*", {httpReply(400, "{}")});
  (void)thunks::FetchDataWithErrorToasts(store, thunks::RefreshGameSorts(session, {GameSortGroups::Games}, ""));
  rig.advance(1);
  EXPECT_EQ(thunks::ApiFetchSortTokens.GetFetchingStatus(store.state(), GameSortGroups::Games),
            RetrievalStatus::Failed);
  EXPECT_EQ(contents("Popular").entries.size(), before);
  EXPECT_TRUE(store.state()[slices::CurrentToastMessage]);
}

}  // namespace
