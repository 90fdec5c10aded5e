#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/reports/Logger.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class FrameTest : public testing::Test {
 protected:
  explicit FrameTest(std::map<std::string, std::string> settings = {})
      : rig({.settings = std::move(settings), .site = site.responder()}) {}
  void start(const std::string& userId) {
    rig.host().players.local.set(engine::LocalPlayer{.id = userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
  }
  void tapTab(const char* name) {
    rig.tap(rig.find("Tabs/" + std::string(name)));
    rig.advance(0.1);
  }

  site::Site site;
  Rig rig;
  std::shared_ptr<void> program;
};

TEST_F(FrameTest, WhoIsSignedInMeetsHomeAndTheTabs) {
  start(site.world.userId);
  EXPECT_TRUE(rig.findText("Home"));
  rig.find("Games/Contents");  // stands already, hidden
  tapTab("Games");
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Popular"));
  EXPECT_FALSE(rig.findText("Home"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 48);
}

TEST_F(FrameTest, WhoIsNotSignedInMeetsTheLandingPageWithoutTabs) {
  start("0");
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_FALSE(rig.findText("Home"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 0);
}

TEST_F(FrameTest, WhoseAppStaysOpenOverNightFindsWhatHoldsNow) {
  start(site.world.userId);
  rig.answer("GET", "*alert-info", 200, R"({"Text":"","IsVisible":false})");
  engine::Host& host = rig.host();
  const std::pair<const char*, std::function<void()>> WAYS_BACK[] = {
      {"3003", [&] { host.app.resumed.fire(); }},
      {"3116", [&] { host.app.focused.fire(); }},
      {"3101", [&] { host.native.event.fire("AppInput", "Focused", "{}"); }}};  // from a game
  for (const auto& [game, comeBack] : WAYS_BACK) {
    std::vector<UniverseId>& played = site.world.user().played;
    played.insert(played.begin(), game);  // elsewhere
    rig.advance(8 * 3600, 60);
    rig.answer("GET", "*games/sorts*", {httpReply(500, "")}, 1);
    for (int i = 0; i < 2; ++i) {
      comeBack();
      rig.advance(61);
    }
    EXPECT_TRUE(rig.findText(site.world.games.at(game).name)) << game;
  }
  tapTab("More");
  EXPECT_FALSE(rig.findText("The harbor is being swept tonight. Games may pause for a minute."));
}

TEST_F(FrameTest, WhatWasRefusedOnceIsThereForWhoComesBack) {
  for (const char* const address :
       {"*games/sorts*", "*sponsored-pages", "*alert-info", "*notifications/unread-count", "*games/list*"})
    rig.answer("GET", address, {httpReply(500, "")}, 1);
  const auto open = [this](const char* path) {
    rig.tap(rig.find(path));
    rig.advance(2);
  };
  start(site.world.userId);
  rig.advance(10);
  EXPECT_TRUE(rig.findText("The harbor is being swept tonight. Games may pause for a minute."));
  rig.find("Notifications/Icon/Badge");
  EXPECT_FALSE(rig.findText("Continue Playing"));
  open("Tabs/More");
  open("Events/Row");
  rig.find("Content/1WinterHarbor");
  open("Tabs/Home");
  EXPECT_TRUE(rig.findText("Continue Playing"));
  open("Tabs/Games");
  open("Tabs/Home");
  rig.find("MyRecent/Row/0/Item/Tile");
}

TEST_F(FrameTest, HoweverOftenSomebodyComesBackARefusingSiteIsAskedForTheFriendsInOneRow) {
  for (const char* const address : {"*games/sorts*", "*/friends"}) rig.answer("GET", address, {httpReply(500, "")});
  start(site.world.userId);
  for (int visits = 0; visits < 8; ++visits) {
    for (const char* const tab : {"Tabs/Games", "Tabs/Home"}) {
      rig.tap(rig.find(tab));
      rig.advance(1);
    }
  }
  const auto asked = [this] {
    return std::ranges::count_if(rig.requests(), [](const auto& request) { return request.url.ends_with("/friends"); });
  };
  const auto before = asked();
  rig.advance(60);
  EXPECT_LE(asked() - before, 5);
}

// The pages in layers, and in the newer navigator.
class NavigatorTest : public FrameTest, public testing::WithParamInterface<const char*> {
 protected:
  NavigatorTest() : FrameTest({{"UniAppUseVuxelNavigationDevelopment", GetParam()}}) {
    start(site.world.userId);
    rig.advance(2);
  }
  void tell(const char* space, const char* type, const char* detail) {
    rig.host().native.event.fire(space, type, detail);
    rig.advance(1);
  }
  void back() {
    rig.back();
    rig.advance(1);
  }
};
INSTANTIATE_TEST_SUITE_P(Switch, NavigatorTest, testing::Values("false", "true"));

TEST_P(NavigatorTest, GoesDownBackAndFromTabToTab) {
  Object& column = rig.find("Home/Contents/Content/Loaded/Column");
  rig.drag(column, {0, -100});
  rig.advance(1);
  const double place = column.get(CanvasPosition).y;
  const Object& tile = rig.find("MyRecent/Row/1/Item/Tile");
  rig.tap(tile);
  rig.tap(tile);  // twice, before it has gone
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Sky Gardens"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 0);
  back();
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 48);
  tapTab("Games");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Popular"));
  tapTab("Home");
  EXPECT_TRUE(rig.findText("Continue Playing"));
  EXPECT_EQ(column.get(CanvasPosition).y, place);
}

TEST_P(NavigatorTest, WhoTurnsBackWithinTheSameFrameCanGoOn) {
  rig.tap(rig.find("MyRecent/Row/1/Item/Tile"));
  rig.back();
  rig.advance(1);
  tapTab("Games");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Popular"));
}

TEST_P(NavigatorTest, FollowsTheHost) {
  EXPECT_EQ(rig.broadcasts()[1].payload, "Home");  // after the start-up page, which has come once
  tell("DeepLink", "", R"({"url":"kivora://navigation/game_details?gameId=3001"})");
  EXPECT_FALSE(rig.findText("Popular"));
  back();
  EXPECT_TRUE(rig.findText("Popular"));
  tell("DeepLink", "", R"({"url":"kivora://navigation/friends"})");
  EXPECT_TRUE(rig.findText("Home"));
  tell("AppInput", "Focused", "");  // the host's screen was closed
  tapTab("More");
  EXPECT_TRUE(rig.findText("More"));
  tell("Navigations", "Destination", R"({"appName":"Events"})");
  EXPECT_TRUE(rig.findText("Events"));
  rig.host().memory.set("NativeShellEvent", "NETWORK_ERROR_401");
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_FALSE(rig.engine().root().findBelow("GameDisplay"));  // nothing of the person is left
}

TEST_P(NavigatorTest, AGameOpensAlsoFromTheOneThatItHasRecommended) {
  rig.host().screen.viewport.set({375, 3000});
  tell("DeepLink", "", R"({"url":"kivora://navigation/game_details?gameId=3001"})");
  const auto inFront = [this] {
    std::string name;
    for (const Rig::Shown& shown : rig.dump())
      if (shown.path.ends_with("Header/Name")) name = shown.text;
    return name;
  };
  for (const char* const game : {"Cloud Post Office", "Lighthouse Keepers"}) {
    rig.advance(1);
    rig.tap(*rig.findText(game));
    rig.advance(1);
    EXPECT_EQ(inFront(), game);
  }
  back();
  EXPECT_EQ(inFront(), "Cloud Post Office");
}

TEST_P(NavigatorTest, WhomTheHostNamesFindsHomeInItsPlace) {
  tapTab("More");
  site.world.userId = "1004";
  rig.host().players.local.set(engine::LocalPlayer{.id = "1004"});
  rig.advance(0.1);
  EXPECT_EQ(rig.find("Home/Contents").get(PositionOnScreen).y, 0) << "It slides over nothing";
}

TEST_F(FrameTest, InTheNewerNavigatorAPageKeepsItsNameUnderTheOneThatComes) {
  rig.host().settings.set("UniAppUseVuxelNavigationDevelopment", "true");
  start(site.world.userId);
  tapTab("More");
  rig.host().native.event.fire("Navigations", "Destination", R"({"appName":"Settings"})");
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("More"));
  EXPECT_TRUE(rig.findText("Settings"));
  rig.back();
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("More"));
  EXPECT_TRUE(rig.findText("Settings"));
}

TEST_F(FrameTest, BesideTheSheetOfAGameOneOpensTheNextOne) {
  rig.host().settings.set("UniAppPercentRolloutGameDetailsPeekViewV1p5", "100");
  rig.host().screen.viewport.set({375, 1400});
  for (const char* const hasNavigator : {"false", "true"}) {
    rig.host().settings.set("UniAppUseVuxelNavigationDevelopment", hasNavigator);
    program = nullptr;
    start(site.world.userId);
    rig.advance(2);
    for (const char* const tile : {"MyRecent/Row/1/Item/Tile", "MyRecent/Row/0/Item/Tile"}) {
      rig.tap(rig.find(tile));
      rig.advance(2);
    }
    EXPECT_TRUE(
        rig.findText("Keep the light burning through the storm. If the lamp goes out, sing until somebody "
                     "finds the matches."))
        << hasNavigator;
  }
}

TEST_F(FrameTest, HomeIsThereWhileNobodyKnowsTheFriends) {
  for (const char* service : {"https://presence.*", "https://friends.*"})
    rig.answer("", service, {httpReply(400, "{}")});
  start(site.world.userId);
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Continue Playing"));
}

TEST_F(FrameTest, TheTabCountsUnreadChatsThoughTheServiceWasBusyAtFirst) {
  rig.answer("GET", "https://chat.*", {httpReply(500, "")}, 1);
  start(site.world.userId);
  EXPECT_THROW(rig.find("Tabs/Chat/Badge"), Failure);
  rig.advance(4);
  EXPECT_NO_THROW(rig.find("Tabs/Chat/Badge"));
}

TEST_F(FrameTest, CountsTheFriendsWhoAreThereOnceThatIsKnown) {
  rig.answer("POST", "https://presence.*", {httpReply(503, "")}, 2);
  start(site.world.userId);
  rig.advance(10);
  std::vector<std::string> counts;
  for (const auto& entry : rig.analytics()) {
    if (entry.name == "usersFriendsPresenceOnAppStartup") counts.push_back(entry.fields.at("onlineFriendCount"));
  }
  ASSERT_EQ(counts.size(), 1u);
  EXPECT_NE(counts[0], "0");
}

TEST_F(FrameTest, ReportsWhatIsTappedAndSeen) {
  start(site.world.userId);
  tapTab("Games");
  rig.advance(25);
  std::vector<std::string> reported;
  for (const auto& entry : rig.analytics()) reported.push_back(entry.context + " " + entry.name);
  EXPECT_THAT(reported,
              testing::IsSupersetOf({"Home buttonClick", "Games screenLoaded", "heartbeat1 pageHeartbeat",
                                     "heartbeat2 pageHeartbeat", "onlineFriends usersFriendsPresenceOnAppStartup"}));
}

TEST_F(FrameTest, TwoTapsInOneFrameCountOnce) {
  start(site.world.userId);
  rig.advance(2);
  for (const char* const path : {"MyRecent/Title/SeeAll", "Games/0"}) {
    const Object& tapped = rig.find(path);
    rig.tap(tapped);
    rig.tap(tapped);
    rig.advance(25);
  }
  const auto reported = [&](const char* name) {
    return std::ranges::count(rig.analytics(), name, [](const auto& entry) { return entry.name; });
  };
  EXPECT_EQ(reported("gamesPageInteraction"), 1);
  EXPECT_EQ(reported("gameDetailReferral"), 1);
}

TEST(Logger, SpeaksUpToTheLevelThatIsAskedFor) {
  for (const auto& [level, lines] : {std::pair{"info", 1u}, {"warning", 0u}, {"", 0u}}) {
    Rig rig{{.settings = {{"DebugUniLogLevel", level}}}};
    app::Logger().info("ready");
    app::Logger().debug("details");
    EXPECT_EQ(rig.printed().size(), lines) << level;
  }
}

}  // namespace
