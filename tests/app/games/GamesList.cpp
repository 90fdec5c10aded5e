#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class GamesPagesTest : public testing::Test {
 protected:
  GamesPagesTest() { rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId}); }

  void start() {
    program = app::start(rig.engine());
    rig.advance(1);
    open("Tabs/Games");
  }
  void open(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(2);
  }
  std::ptrdiff_t asked(const std::string& part) const {
    return std::ranges::count_if(rig.requests(),
                                 [&](const auto& request) { return request.url.find(part) != std::string::npos; });
  }

  void swipe(const Object& list, Vector2 way, int times) {
    for (; times > 0; --times) {
      rig.drag(list.get(PositionOnScreen) + list.get(SizeOnScreen) * 0.5 - way * 0.5, way, 0.2);
      rig.advance(0.2);
    }
  }
  void expectEachPageOnce(const std::string& list, Vector2 way) {
    site.delay = 0.1;
    swipe(rig.find(list), way, 40);
    for (const char* const page : {"0&", "40&", "80&", "120&"})
      EXPECT_EQ(asked("sort-Popular&startRows=" + std::string(page)), 1) << page;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(GamesPagesTest, ASortLeadsToAllItsGamesWhichLoadOnTheWay) {
  start();
  open("Popular/Title/SeeAll");
  Object& list = *rig.find("GamesList:Popular").findBelow("Column");
  EXPECT_EQ(asked("sortToken=sort-Popular&startRows=40"), 0);
  rig.drag(list, {0, -1500});
  rig.advance(1);
  EXPECT_EQ(asked("sortToken=sort-Popular&startRows=40"), 1);
  EXPECT_LE(list.findBelow("Games")->children().size(), 18u);  // what the screen has room for
}

TEST_F(GamesPagesTest, AnotherSortTakesThePlaceOfTheFirst) {
  start();
  open("Popular/Title/SeeAll");
  open("Content/Sorts");
  rig.tap(*rig.findText("Top Rated"));
  rig.advance(2);
  EXPECT_TRUE(rig.find("GamesList:TopRated").get(Enabled));
  rig.tap(*rig.find("GamesList:TopRated").findBelow("Back"));
  rig.advance(1);
  EXPECT_TRUE(rig.find("Theme/Games").get(Enabled));
}

TEST_F(GamesPagesTest, SortsThatWereRefusedComeOnceSomebodyWantsToChoose) {
  start();
  rig.answer("GET", "*gameSortsContext=GamesAllSorts*", {httpReply(400, "{}")}, 1);
  open("Popular/Title/SeeAll");
  open("Content/Sorts");
  EXPECT_TRUE(rig.findText("Top Rated"));
}

// It stays mounted behind the other tabs, whose routes are not of games.
TEST_F(GamesPagesTest, AListOfGamesBearsThatAnotherTabIsSeen) {
  start();
  open("Popular/Title/SeeAll");
  open("Tabs/More");
  EXPECT_FALSE(rig.find("GamesList:Popular").get(Enabled));
  EXPECT_TRUE(rig.findText("Catalog"));
}

TEST_F(GamesPagesTest, AListThatFailedCanBeAskedForAgain) {
  rig.answer("GET", "*sort-Popular&*", {httpReply(400, "{}")}, 2);  // for the Games tab, and for the list
  start();
  open("Popular/Title/SeeAll");
  Object& page = rig.find("GamesList:Popular");
  rig.tap(*page.findBelow("Retry"));
  rig.advance(2);
  EXPECT_TRUE(page.findBelow("Games"));
}

TEST_F(GamesPagesTest, SortsCanStandAsGridsWhoseRowsAreFilled) {
  rig.host().settings.set("UniAppGameSortUseGrid", "true");
  rig.host().settings.set("UniAppGameSortGridRows", "20");
  start();
  EXPECT_EQ(asked("sortToken=sort-Popular&startRows=40&maxRows=40"), 1);  // 60 games in 20 rows
  EXPECT_EQ(asked("sortToken=sort-Featured&startRows=40"), 0);            // has no more
}

// What comes while the finger is on its way makes a list ask for more in the same frame, before it has been drawn anew.
TEST_F(GamesPagesTest, ARowThatIsSwipedToItsEndAsksForEachPageOnce) {
  start();
  expectEachPageOnce("Popular/Row", {-250, 0});
}

TEST_F(GamesPagesTest, ARowThatWasRefusedItsNextPageRestsForAMoment) {
  start();
  rig.answer("GET", "*sort-Popular&startRows=40&*", {httpReply(400, "{}")});
  rig.drag(rig.find("Popular/Row"), {-4000, 0});
  swipe(rig.find("Popular/Row"), {-50, 0}, 5);
  EXPECT_EQ(asked("sort-Popular&startRows=40&"), 1);
  rig.advance(3);
  swipe(rig.find("Popular/Row"), {-50, 0}, 1);
  EXPECT_EQ(asked("sort-Popular&startRows=40&"), 2);
}

TEST_F(GamesPagesTest, AListThatIsSwipedToItsEndAsksForEachPageOnce) {
  start();
  open("Popular/Title/SeeAll");
  expectEachPageOnce("GamesList:Popular", {0, -400});
}

TEST_F(GamesPagesTest, WhoComesBackAfterAWhileFindsTheGamesLoadedAnew) {
  start();
  const auto before = asked("sort-Popular&startRows=0&");
  open("Tabs/More");
  open("Tabs/Games");
  EXPECT_EQ(asked("sort-Popular&startRows=0&"), before);
  open("Tabs/More");
  rig.advance(3600, 1);
  open("Tabs/Games");
  EXPECT_EQ(asked("sort-Popular&startRows=0&"), before + 1);
}

}  // namespace
