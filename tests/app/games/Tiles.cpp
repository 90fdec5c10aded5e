#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/games/AppGameTile.h"
#include "app/games/GameCarousel.h"
#include "app/games/GameGrid.h"
#include "app/games/GameStats.h"
#include "app/overlay/CentralOverlay.h"
#include "common/account/actions.h"
#include "common/games/actions.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using namespace vuxel;
using Constants::GameSortGroups;
using testing::ElementsAre;

TEST(GameStats, SharesOfVotesAreRoundedDown) {
  const std::tuple<int, int, const char*> CASES[] = {
      {0, 0, "--"}, {98765, 43210, "69%"}, {2, 1, "66%"}, {5, -3, "100%"}, {57, 43, "56%"}};
  for (const auto& [up, down, shown] : CASES) EXPECT_EQ(app::voteShare(up, down), shown) << up << " to " << down;
}

class GameRowTest : public testing::Test {
 protected:
  GameRowTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    (void)thunks::RefreshGameSorts(around.session, {GameSortGroups::Games}, "");
    rig.advance(2);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(GameRowTest, HoldsOnlyWhatIsSeenAndLoadsMoreOnItsWay) {
  around.show(make<app::GameCarousel>({.sortName = "Popular", .place = 1, .page = "games"}));
  rig.advance(0.5);
  const auto loaded = [&] {
    return (*around.store.state()[slices::GameSortsContents].find("Popular"))->entries.size();
  };
  const std::size_t before = loaded();
  Object& row = rig.find("Page/Row");
  rig.drag(row, {-4000, 0});
  rig.advance(2);
  EXPECT_GT(loaded(), before);
  EXPECT_LE(row.children().size(), 8u);
}

TEST_F(GameRowTest, RestsAfterAPageThatWasRefused) {
  around.show(make<app::GameCarousel>({.sortName = "Popular", .place = 1, .page = "games"}));
  rig.advance(0.5);
  rig.answer("GET", "*sortToken=sort-Popular&*", {httpReply(400, "{}")});
  const auto asked = [&](double x) {  // so far
    rig.drag(rig.find("Page/Row"), {x, 0});
    rig.advance(0.5);
    return std::ranges::count_if(
        rig.requests(), [](const auto& request) { return request.url.find("sort-Popular&") != std::string::npos; });
  };
  const auto first = asked(-4000);
  EXPECT_EQ(asked(50), first);
  rig.advance(3);
  EXPECT_EQ(asked(-50), first + 1);
}

TEST_F(GameRowTest, LongWordsForThousandsFitBelowASmallTile) {
  rig.host().locale.current.set("de-de");
  GameSortEntry entry = (*around.store.state()[slices::GameSortsContents].find("Popular"))->entries[0];
  entry.playerCount = 41'100;
  around.show(make<app::AppGameTile>({.entry = entry, .size = {96, 200}}));
  rig.advance(0.5);
  const Object& players = *rig.findText("41,1 Tsd.");
  EXPECT_GE(players.get(TextSize), 9);
  EXPECT_LE(players.get(PositionOnScreen).x + players.get(SizeOnScreen).x, 97);
}

TEST_F(GameRowTest, FriendsWhoPlayAGameStandBelowIt) {
  const GameSortEntry entry = (*around.store.state()[slices::GameSortsContents].find("Popular"))->entries[0];
  around.store.dispatch(actions::AddUser{share(User{.id = "1002", .name = "Oak", .isFriend = true})});
  around.show(make<app::AppGameTile>({.entry = entry, .size = {150, 224}, .friendFooterEnabled = true}));
  rig.advance(0.5);
  EXPECT_THROW(rig.find("Footer/Content/Friends"), Error);
  around.store.dispatch(actions::SetGameUserIsPlaying{"1002", entry.universeId});
  rig.advance(0.5);
  const Object& friends = rig.find("Footer/Content/Friends");
  rig.tap(friends.get(PositionOnScreen) + Vector2(3, 3));
  rig.advance(0.5);
  EXPECT_EQ(around.store.state()[slices::CentralOverlay].type, OverlayType::PlacesList);
  rig.tap(rig.find("Tile/Name"));
  rig.advance(0.2);
  EXPECT_EQ(getCurrentPage(around.store.state()).key(), "GameDetail:" + entry.universeId);
}

TEST_F(GameRowTest, AGameWhoseCreatorIsGoneTellsItsNameAndWhoPlaysIt) {
  rig.answer("GET", "*sort-Popular&*", 200,
             R"({"games":[{"universeId":9,"placeId":90,"name":"Old Harbor","creatorId":null}]})");
  (void)thunks::ApiFetchGamesData(around.session, "Popular");
  around.store.dispatch(actions::AddUser{share(User{.id = "1002", .name = "Oak", .isFriend = true})});
  around.store.dispatch(actions::SetGameUserIsPlaying{"1002", "9"});
  around.show(
      Frame({Size = WHOLE}, {{"Games", make<app::GameCarousel>({.sortName = "Popular", .friendFooterEnabled = true})},
                             {"Menus", make<app::CentralOverlay>({.displayOrder = 12})}}));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Old Harbor"));
  rig.tap(rig.find("Footer/Content/Friends"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Oak"));
}

// It takes two cells; the games after it keep their places in the list.
TEST_F(GameRowTest, ASearchsFeaturedGameHasAWideTile) {
  rig.host().settings.set("UniAppPercentRolloutFeaturedGameTileInSearch", "100");
  const std::vector<GameSortEntry> entries =
      (*around.store.state()[slices::GameSortsContents].find("Popular"))->entries;
  around.store.dispatch(actions::SetFeaturedGame{entries[0].universeId, true});
  std::vector<int> opened;
  const auto show = [&](bool isSearchResult) {
    around.show(make<app::GameGrid>({.entries = {entries.begin(), entries.begin() + 3},
                                     .reportGameDetailOpened = [&](int index) { opened.push_back(index); },
                                     .isSearchResult = isSearchResult}));
    rig.step();
  };
  const auto openedAt = [&](double x, double y) {
    rig.tap(Vector2{x, y});
    rig.step();
    thunks::SetNavigationLocked(around.store, false);
    return std::exchange(opened, {});
  };
  show(true);
  EXPECT_THAT(openedAt(160, 50), ElementsAre(1));
  EXPECT_THAT(openedAt(270, 50), ElementsAre(2));
  EXPECT_THAT(openedAt(50, 250), ElementsAre(3));
  show(false);
  EXPECT_THAT(openedAt(160, 50), ElementsAre(2));
}

}  // namespace
