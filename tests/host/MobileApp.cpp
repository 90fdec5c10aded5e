#include "host/MobileApp.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class MobileAppTest : public testing::Test {
 protected:
  MobileAppTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    running = host::startMobileApp(rig.engine());
    rig.advance(3);
  }
  void tap(const char* path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> running;
};

TEST_F(MobileAppTest, TheBackButtonLeavesAGameForThePageThatStartedIt) {
  tap("MyRecent/Row/0/Item/Tile");
  tap("ActionBar/Bar/Play");
  rig.find("HostScreen");
  rig.back();
  rig.advance(1);
  EXPECT_THROW(rig.find("HostScreen"), std::exception);
  rig.find("ActionBar/Bar/Play");
  rig.back();
  rig.advance(1);
  EXPECT_THROW(rig.find("ActionBar/Bar/Play"), std::exception);
}

TEST_F(MobileAppTest, ScreensOfTheHostCloseWithTheBackButtonAndTheChatIsInTheApp) {
  tap("FriendSection/Row/0/Item/Button");
  rig.find("HostScreen");
  rig.back();
  rig.advance(1);
  EXPECT_THROW(rig.find("HostScreen"), std::exception);
  tap("FriendSection/Row/1/Item");
  site.delay = 2;
  tap("Actions/Rows/0");
  EXPECT_THROW(rig.find("Actions/Rows/0"), std::exception);
  rig.find("Busy");  // until it is here
  rig.advance(2);
  rig.find("ChatInputBar");
  EXPECT_THROW(rig.find("Busy"), std::exception);
}

class MobileAppSession : public MobileAppTest {
 protected:
  void lookAround() {  // a page that asks the site
    rig.host().native.event.fire("Navigations", "Destination", R"({"appName":"DevSubs"})");
    rig.advance(3);
  }
  void askToLogOut() {
    rig.host().native.event.fire("Navigations", "Destination", R"({"appName":"More"})");
    rig.advance(1);
    rig.drag(rig.find("Rows"), {0, -2000});
    rig.advance(1);
    tap("Row/LogOut");
  }
  void fetchTheme() {
    rig.host().native.event.fire("UserThemeTypeChangeNotification", "", R"({"Type":"ThemeUpdate"})");
    rig.advance(1);
  }
  void confirmWhileTheSessionEnds() {
    site.delay = 5;
    tap("Confirm");
    site.delay = 0;  // what is asked now is answered first
    fetchTheme();
  }
  std::string user() { return rig.host().players.local.get()->id; }
};

TEST_F(MobileAppSession, WhomTheSiteKnowsNoLongerIsLedToTheLogIn) {
  site.world.userId.clear();
  lookAround();
  EXPECT_EQ(user(), "0");
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_TRUE(rig.findText("Your session has ended. Please log in again."));
}

TEST_F(MobileAppSession, TheAppsOwnLogOutLeavesTheWordOfTheEndedSession) {
  rig.host().settings.set("UniAppLogoutUserOnUnauthorizedPercentRollout", "100");
  site.world.userId.clear();
  lookAround();
  EXPECT_TRUE(rig.findText("Your session has ended. Please log in again."));
}

TEST_F(MobileAppSession, WhoLogsOutIsNotToldThatTheSessionHasEnded) {
  askToLogOut();
  confirmWhileTheSessionEnds();
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_FALSE(rig.findText("Your session has ended. Please log in again."));
}

TEST_F(MobileAppSession, WhoLeavesByTheNoticeOfLongPlayIsNotToldThatTheSessionHasEnded) {
  rig.host().native.event.fire("AntiAddictionNotifications", "",
                               R"({"response":{"state":{"type":2,"messages":[{"id":7,"text":"Good night"}]}}})");
  rig.advance(1);
  confirmWhileTheSessionEnds();
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_FALSE(rig.findText("Your session has ended. Please log in again."));
}

TEST_F(MobileAppSession, WhoLogsOutWhileTheSessionEndsIsNotToldOfIt) {
  askToLogOut();
  site.delay = 2;
  rig.host().memory.set("NativeShellEvent", "NETWORK_ERROR_401");
  rig.advance(0.5);
  tap("Confirm");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_FALSE(rig.findText("Your session has ended. Please log in again."));
}

TEST_F(MobileAppSession, WhoIsOnlyAskedWhetherToLogOutIsToldThatTheSessionHasEnded) {
  askToLogOut();
  site.world.userId.clear();
  fetchTheme();
  EXPECT_TRUE(rig.findText("Your session has ended. Please log in again."));
}

TEST_F(MobileAppSession, WhatSomebodyMayNotSeeSignsNobodyOut) {
  rig.answer("GET", "*/developer-subscriptions/*", 401, "{}");
  lookAround();
  EXPECT_EQ(user(), site.world.userId);
}

TEST_F(MobileAppSession, AnAnswerToTheLastUserDoesNotSignOutTheNext) {
  const std::string next = "1002";
  const auto answer = rig.hold("GET", "*/users/account-info", httpReply(401, "{}"));
  site.world.userId.clear();
  lookAround();
  site.world.userId = next;
  rig.host().players.local.set(engine::LocalPlayer{.id = next});
  rig.advance(1);
  rig.answer("GET", "*/users/account-info", 200, "{}");
  answer();
  rig.advance(3);
  EXPECT_EQ(user(), next);
}

TEST(MobileApp, TheMessagingAppsWindowLeadsIn) {
  site::Site site;
  site.world.userId.clear();
  Rig rig{{.settings = {{"UniAppLoginMethod", "2"}}, .site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer());
  const auto running = host::startMobileApp(rig.engine());
  rig.advance(1);
  rig.back();
  rig.advance(1);
  const auto goOn = [&rig] {
    rig.tap(*rig.findText("Log In with Telvi"));
    rig.advance(1);
    rig.tap(*rig.findText("Continue as Mira"));
  };
  site.delay = 2;
  goOn();
  rig.advance(1);
  rig.back();
  rig.advance(5);
  site.delay = 0;
  goOn();  // who has left the window is not signed in by it
  rig.advance(3);
  EXPECT_TRUE(rig.findText("Home"));
  EXPECT_EQ(rig.host().players.local.get()->name, "MiraStone");
}

TEST_F(MobileAppTest, TheGameThatWasPlayedLastComesFirst) {
  const Connection games = host::followGames(rig.engine(), site.world);
  const auto nameAt = [&](const std::string& place) {
    return rig.find("MyRecent/Row/" + place + "/Item/Tile/Name/Text").get(Text);
  };
  const std::string second = nameAt("1");
  tap("MyRecent/Row/1/Item/Tile");
  tap("ActionBar/Bar/Play");
  for (int i = 0; i < 2; ++i) {
    rig.back();
    rig.advance(4);
  }
  EXPECT_EQ(nameAt("0"), second);
}

}  // namespace
