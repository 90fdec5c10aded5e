#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class HomeTest : public testing::Test {
 protected:
  HomeTest() { rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"}); }
  void start() {
    program = app::start(rig.engine());
    rig.advance(3);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(HomeTest, ShowsThePersonTheirFriendsAndGames) {
  start();
  EXPECT_TRUE(rig.findText("MiraStone"));
  EXPECT_TRUE(rig.findText("Friends (44)"));
  EXPECT_TRUE(rig.findText("Continue Playing"));
  EXPECT_LT(rig.find("FriendSection/Row").children().size(), 10u);  // not all 44 at once
}

TEST_F(HomeTest, ALongNameEndsAtTheMargin) {
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = std::string(20, 'W')});
  start();
  const Object& name = rig.find("Info/Person/Name");
  EXPECT_LE(name.get(PositionOnScreen).x + name.get(SizeOnScreen).x, 375 - 24);
}

TEST_F(HomeTest, ItsNameLeavesRoomForTheButtonsOfTheTopBar) {
  rig.host().screen.viewport.set({320, 568});
  rig.host().locale.current.set("ru-ru");
  start();
  const Object& title = *rig.findText("Главная");
  EXPECT_LE(title.get(PositionOnScreen).x + title.get(SizeOnScreen).x,
            rig.find("Buttons/Search").get(PositionOnScreen).x);
}

TEST_F(HomeTest, SomebodyNewSeesTheFirstRowsOfTheOnlySort) {
  std::erase_if(site.world.sorts, [](const auto& sort) { return sort.name != "MyRecent"; });
  rig.host().screen.viewport.set({375, 1600});
  start();
  EXPECT_TRUE(rig.findText("Continue Playing"));
  EXPECT_EQ(rig.find("Grid").children().size(), 12u);
}

TEST_F(HomeTest, RowsThatComeWithTheFirstGameHaveTheirGames) {
  const auto sorts = site.world.sorts;
  std::erase_if(site.world.sorts, [](const auto& sort) { return sort.name != "Recommended"; });
  start();
  site.world.sorts = sorts;
  rig.host().native.event.fire("AppInput", "Focused", "{}");  // back from it
  rig.advance(5);
  EXPECT_NO_THROW(rig.find("FriendActivity/Row/1/Item"));
}

TEST_F(HomeTest, WhatWasJustPlayedIsThereThoughTheSiteRefusesOnce) {
  start();
  ASSERT_FALSE(rig.findText("Bakery Tycoon"));
  std::vector<UniverseId>& played = site.world.user().played;
  played.insert(played.begin(), "3003");
  rig.answer("GET", "*games/sorts*", {httpReply(500, "{}")}, 1);
  rig.host().native.event.fire("AppInput", "Focused", "{}");  // back from it
  rig.advance(10);
  EXPECT_TRUE(rig.findText("Bakery Tycoon"));
}

TEST_F(HomeTest, WhatWasJustPlayedIsThereThoughAnOlderListComesLate) {
  start();
  rig.advance(600);
  site.delay = 0.2;
  rig.host().native.event.fire("AppInput", "Focused", "{}");
  rig.advance(0.1);
  site.delay = 4;  // of the lists
  rig.advance(1);
  site.delay = 0;
  std::vector<UniverseId>& played = site.world.user().played;
  played.insert(played.begin(), "3003");
  rig.advance(5);
  EXPECT_EQ(rig.find("MyRecent/Row/0/Item/Tile/Name/Text").get(Text), "Bakery Tycoon");
}

TEST_F(HomeTest, ALateRowHasItsPlaceBeforeItComes) {
  for (const bool isGrid : {false, true}) {
    rig.host().settings.set("UniAppGameSortUseGrid", isGrid ? "true" : "false");
    rig.host().settings.set("UniAppGameSortGridRows", "2");
    rig.answer("GET", "*sort-MyRecent*", {httpReply(503, "")}, 1);
    program = nullptr;
    program = app::start(rig.engine());
    rig.advance(1);
    const auto place = [this] { return rig.find("FriendActivity/Title").get(PositionOnScreen).y; };
    const double before = place();
    EXPECT_FALSE(rig.findText("Sky Gardens"));
    rig.advance(3);
    EXPECT_TRUE(rig.findText("Sky Gardens"));
    EXPECT_EQ(place(), before);
  }
}

TEST_F(HomeTest, WhatFailedComesWithARetry) {
  rig.answer("GET", "https://games.*/v1/games/sorts*", {httpReply(400, "{}")}, 1);
  start();
  EXPECT_FALSE(rig.findText("Continue Playing"));
  rig.tap(rig.find("Home/Contents/Content/Loaded"));
  rig.advance(4);
  EXPECT_TRUE(rig.findText("Continue Playing"));
}

// Two busy services on the way: the friends come after a retry, where they are when the service says so.
TEST_F(HomeTest, BusyServicesAreAskedAgain) {
  rig.answer("GET", "https://friends.*/friends", {httpReply(503, "{}")}, 1);
  rig.answer("POST", "https://presence.*", {httpReply(429, "{}", {{"Retry-After", "3"}})}, 2);
  start();
  EXPECT_TRUE(rig.findText("Continue Playing"));  // without them
  rig.advance(4);
  EXPECT_TRUE(rig.findText("Friends (44)"));
  EXPECT_NE(rig.find("FriendSection/Row/1/Item/Picture").get(Image), "");
}

TEST_F(HomeTest, WhatWasRefusedOnceComesLater) {
  rig.answer("GET", "*avatar-headshot*", {httpReply(400, "{}")}, 2);    // the user's own, and the friends'
  rig.answer("POST", "https://presence.*", {httpReply(400, "{}")}, 2);  // the chat asks, too
  start();
  const auto face = [this](const char* path) { return rig.find(path).get(Image); };
  const auto names = [this] {
    std::string all;
    for (const char* place : {"1", "2", "3"})
      all += rig.find("FriendSection/Row/" + std::string(place) + "/Item/NameRow/Name").get(Text) + " ";
    return all;
  };
  const std::string before = names();
  EXPECT_EQ(face("FriendSection/Row/1/Item/Picture"), "");
  rig.advance(4);
  EXPECT_NE(face("FriendSection/Row/1/Item/Picture"), "");
  EXPECT_NE(face("TitleSection/Info/Picture"), "kvrasset://textures/ui/UniApp/graphic/ph-avatar-portrait.png");
  EXPECT_NE(names(), before);  // who plays goes ahead
}

TEST_F(HomeTest, FacesThatWereRefusedForAMinuteComeAllTheSame) {
  rig.answer("GET", "*avatar-headshot*size=150x150*", {httpReply(400, "{}")}, 6);
  start();
  const auto face = [this] { return rig.find("FriendSection/Row/1/Item/Picture").get(Image); };
  rig.advance(80, 0.1);
  EXPECT_EQ(face(), "");
  rig.advance(50, 0.1);
  EXPECT_NE(face(), "");
}

TEST_F(HomeTest, WhoComesBackAfterAWhileFindsItFresh) {
  start();
  std::vector<UserId>& friends = site.world.people.at(site.world.userId).friends;
  const auto lookElsewhere = [this](double seconds) {
    rig.tap(rig.find("Tabs/Games"));
    rig.advance(seconds, 0.1);
    rig.tap(rig.find("Tabs/Home"));
    rig.advance(2);
  };
  const auto stranger = std::ranges::find_if(site.world.people, [&](const auto& person) {
    return person.first != site.world.userId && std::ranges::count(friends, person.first) == 0;
  });
  ASSERT_NE(stranger, site.world.people.end());
  friends.push_back(stranger->first);
  lookElsewhere(5);
  EXPECT_TRUE(rig.findText("Friends (44)"));
  lookElsewhere(600);
  EXPECT_TRUE(rig.findText("Friends (45)"));
}

TEST_F(HomeTest, TheLanguageAndTheThemeChangeWhileItRuns) {
  start();
  const Color dark = rig.find("Home/Contents").get(BackgroundColor);
  rig.host().locale.current.set("de-de");
  rig.host().native.theme.set("Light");
  rig.step();
  EXPECT_TRUE(rig.findText("Freunde (44)"));
  EXPECT_NE(rig.find("Home/Contents").get(BackgroundColor), dark);
}

TEST_F(HomeTest, ItsTabLeadsToTheTopAndLoadsAnewThere) {
  start();
  const Object& column = rig.find("Loaded/Column");
  rig.drag(rig.find("Loaded/Column"), {0, -400});
  rig.advance(1);
  const std::size_t before = rig.requests().size();
  const auto tapTab = [&] {
    rig.tap(rig.find("Tabs/Home"));
    rig.advance(1);
  };
  tapTab();
  EXPECT_EQ(column.get(CanvasPosition).y, 0);
  EXPECT_EQ(rig.requests().size(), before);
  tapTab();
  EXPECT_GT(rig.requests().size(), before);

  const std::size_t byApp = rig.requests().size();  // the host has a bar of its own
  rig.fire("host.event", {"Navigations", "Reload", R"({"appName":"Home"})"});
  rig.advance(1);
  EXPECT_GT(rig.requests().size(), byApp);
}

TEST_F(HomeTest, ThePersonMayStandThereAsAFigureThatLeadsToTheAvatarEditor) {
  rig.host().settings.set("AvatarEditorInitializeModelEarly", "true");
  rig.host().settings.set("UniAppUseHomePageWithAvatarViewportFrame", "true");
  site.world.user().avatar.items = {"10310"};  // a lantern, and no movement
  start();
  const Object& arm = rig.find("Avatar/Figure/Model/LeftUpperArm");
  const Transform before = arm.get(Pose);
  rig.advance(0.5);
  EXPECT_NE(arm.get(Pose), before);
  const auto ahead = [this](const char* hand) {
    return -rig.find("Avatar/Figure/Model/" + std::string(hand)).get(Pose).position.z;
  };
  EXPECT_GT(ahead("RightHand"), ahead("LeftHand") + 0.5);  // which holds it
  rig.tap(rig.find("User/Avatar"));
  rig.advance(1);
  EXPECT_TRUE(rig.find("AvatarEditor").get(Enabled));
  const Transform paused = arm.get(Pose);
  rig.advance(0.5);
  EXPECT_EQ(arm.get(Pose), paused);
}

TEST_F(HomeTest, ASheetReachesUnderTheDevicesBar) {
  rig.host().screen.safeZone.set({.bottom = 34});
  start();
  rig.tap(rig.find("FriendSection/Row/1/Item"));
  rig.advance(1);
  const std::vector<Rig::Shown> shown = rig.dump();
  const auto ground =
      std::ranges::find_if(shown, [](const Rig::Shown& each) { return each.path.ends_with("End/Ground"); });
  ASSERT_NE(ground, shown.end());
  EXPECT_EQ(ground->seen.max.y, 667);
}

TEST_F(HomeTest, PulledDownItLoadsAnewAndAFailureSaysSoAndChangesNothing) {
  start();
  Object& column = rig.find("Loaded/Column");
  const auto pull = [&] {
    rig.drag(column, {0, 120});
    rig.advance(3);
  };
  const std::size_t before = rig.requests().size();
  pull();
  EXPECT_GT(rig.requests().size(), before);
  rig.answer("GET", "https://games.*", {httpReply(400, "{}")});
  pull();
  EXPECT_TRUE(rig.findText("Something went wrong. Please try again later."));
  EXPECT_TRUE(rig.findText("Continue Playing"));
  rig.advance(10);
  rig.fail("GET", "*");
  rig.host().native.connection.fire("signalR", "Disconnected", "", "");
  pull();
  rig.advance(8);
  EXPECT_TRUE(rig.findText("No network connection."));  // when the wheel stops
  for (int i = 0; i < 30; ++i) {                        // and not again when the last try has failed
    rig.advance(i == 0 ? 5 : 1);
    EXPECT_FALSE(rig.findText("No network connection.")) << i;
  }
}

TEST_F(HomeTest, ItsWheelGrowsWhereLettingGoLoadsAnew) {
  start();
  for (const auto& [way, loads] : {std::pair(40, false), {120, true}}) {
    const std::size_t before = rig.requests().size();
    const int finger = rig.press({180, 300});
    for (int moved = 0; moved <= way; moved += 20) {
      rig.move(finger, {180, 300.0 + moved});
      rig.step();
    }
    EXPECT_EQ(rig.find("Loaded/Wheel").get(Scale) > 1, loads) << way;
    rig.release(finger);
    rig.advance(1);
    EXPECT_EQ(rig.requests().size() > before, loads) << way;
  }
}

TEST(OlderThumbnails, GamesHavePicturesOutsideTheRollOutToo) {
  site::Site site;
  Rig rig{{.settings = {{"UniAppPercentRollOutNewThumbnailsApiV3", "0"}}, .site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  const auto program = app::start(rig.engine());
  rig.advance(3);
  EXPECT_NE(rig.find("MyRecent/Row/0/Item/Tile/Icon/Image").get(Image), "");
}

}  // namespace
