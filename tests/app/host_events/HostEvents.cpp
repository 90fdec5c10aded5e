#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/host_events/DeepLinks.h"
#include "common/events/NotificationType.h"
#include "engine/Rig.h"
#include "engine/scene/Scene.h"
#include "site/Site.h"

namespace {

std::string shown(const RouteHistory& history) {  // "Games | Games/GameDetail:3001"
  std::string text;
  for (const Route& route : history) {
    if (!text.empty()) text += " | ";
    for (const PageInfo& page : *route) text += (&page == &route->front() ? "" : "/") + page.key();
  }
  return text;
}

TEST(DeepLinks, LeadToTheirPageWithTheWayBackBelow) {
  Rig rig{{.settings = {{"UniAppEnableUniCatalogPage3", "true"}}}};
  const std::pair<const char*, const char*> CASES[] = {
      {"kivora://navigation/home", "Home"},
      {"kivoramobile://navigation/games/anything", "Games"},
      {"kivora://navigation/game_details?gameId=1&gameId=3001", "Games | Games/GameDetail:3001"},
      {"kivora://navigation/catalog", "More | More/Catalog"},
      {"kivora://navigation/item_details?itemId=7&itemType=Asset",
       "More | More/Catalog | More/Catalog/ItemDetails:Asset7"},
      // Nothing that would open a page without its id, or change an address.
      {"kivora://navigation/item_details?itemId=7&itemType=Asset/../x", ""},
      {"kivora://navigation/game_details", ""},
      {"kivora://navigation/game_details?gameId=..%2F..%2Fv1%2Flogout", ""},
      {"kivora://navigation/nowhere", ""},
      {"https://kivora.example/home", ""}};
  for (const auto& [link, pages] : CASES) EXPECT_EQ(shown(app::historyOfLink(link)), pages) << link;
  const RouteHistory profile = app::historyOfLink("kivora://navigation/profile?userId=1002");
  EXPECT_THAT(profile[1]->back().detail, testing::EndsWith("/users/1002/profile"));
}

class HostEventsTest : public testing::Test {
 protected:
  HostEventsTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
  }
  void tell(const char* space, const char* type, const char* detail) {
    rig.host().native.event.fire(space, type, detail);
    rig.advance(0.1);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(HostEventsTest, TheHostNavigatesAndTheBackButtonReturns) {
  int notConsumed = 0;
  const Connection heard = rig.host().native.broadcasted.connect([&](const engine::NativeHost::Broadcast& said) {
    notConsumed += said.type == numberOf(NotificationType::BACK_BUTTON_NOT_CONSUMED) ? 1 : 0;
  });
  tell("Navigations", "Destination", R"({"appName":"Events"})");
  EXPECT_TRUE(rig.findText("Events"));
  rig.back();
  rig.advance(0.1);
  EXPECT_EQ(notConsumed, 1);  // a route of one page: the host's own affair
  tell("DeepLink", "", R"({"url":"kivora://navigation/game_details?gameId=3001"})");
  rig.back();
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Popular"));
  tell("Navigations", "Destination", "{not json");
  tell("Navigations", "Destination", R"({"appName":"Nowhere"})");  // an empty page
  for (const char* const page : {"Startup", "TelviLoginWrapper", "CaptchaNative", "SellItemPage", "ResellersPage"}) {
    tell("Navigations", "Destination", (R"({"appName":")" + std::string(page) + "\"}").c_str());
    EXPECT_TRUE(rig.findText("Popular")) << page;  // they would show nothing
    EXPECT_EQ(rig.host().screen.inset.get().bottom, 48) << page;
  }
  rig.host().settings.set("EnableUniChatDiscussions", "false");
  tell("Navigations", "Destination", R"({"appName":"Discussions"})");
  EXPECT_TRUE(rig.findText("Popular"));
  EXPECT_EQ(notConsumed, 1);
  tell("Navigations", "Destination", R"({"appName":"Catalog"})");
  EXPECT_TRUE(rig.find("Catalog").findBelow("Back"));
  tell("Navigations", "Reload", R"({"appName":"More"})");
  EXPECT_TRUE(rig.findText("More"));
}

TEST_F(HostEventsTest, BackClosesAMenuAndNothingElse) {
  int notConsumed = 0;
  const Connection heard = rig.host().native.broadcasted.connect([&](const engine::NativeHost::Broadcast& said) {
    notConsumed += said.type == numberOf(NotificationType::BACK_BUTTON_NOT_CONSUMED) ? 1 : 0;
  });
  tell("Navigations", "Destination", R"({"appName":"AvatarEditor"})");
  rig.advance(2);
  const Object& card = rig.find("Things/0/Item");
  rig.longPress(card.get(PositionOnScreen) + card.get(SizeOnScreen) * 0.5);
  rig.advance(1);
  ASSERT_TRUE(rig.findText("View Details"));
  rig.back();
  rig.advance(1);
  EXPECT_FALSE(rig.findText("View Details"));
  EXPECT_EQ(notConsumed, 0) << "it would close the app";
}

TEST_F(HostEventsTest, OnlyNewsOfNotificationsSetTheBell) {
  tell("UpdateNotificationBadge", "FriendRequests", R"({"badgeString":"57"})");
  EXPECT_FALSE(rig.findText("57"));
  tell("UpdateNotificationBadge", "NotificationIcon", R"({"badgeString":"57"})");
  EXPECT_TRUE(rig.findText("57"));
}

TEST_F(HostEventsTest, WhoEndsAFriendshipIsNoFriendAnyMore) {
  rig.advance(2);
  ASSERT_TRUE(rig.findText("Friends (44)"));
  const std::string name = rig.find("FriendSection/Row/1/Item/NameRow/Name").get(Text);
  const auto person = std::ranges::find_if(site.world.people, [&](const auto& one) { return one.second.name == name; });
  ASSERT_NE(person, site.world.people.end());
  std::erase(site.world.people.at(site.world.userId).friends, person->first);
  tell("FriendshipNotifications", "",
       Json::record({{"Type", "FriendshipDestroyed"},
                     {"EventArgs", Json::record({{"UserId1", std::string(person->first)},
                                                 {"UserId2", std::string(site.world.userId)}})}})
           .dump()
           .c_str());
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Friends (43)"));
  EXPECT_FALSE(rig.findText(name));
}

TEST_F(HostEventsTest, ASessionThatTheSiteHasEndedEndsHere) {
  rig.host().memory.set("NativeShellEvent", "NETWORK_ERROR_401");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_EQ(rig.host().players.local.get()->id, "0");
  EXPECT_FALSE(rig.host().memory.get("NativeShellEvent"));
}

TEST_F(HostEventsTest, WhenTheHostChangesTheUserNothingOfTheLastIsLeft) {
  tell("Navigations", "Destination", R"({"appName":"More"})");
  tell("Navigations", "Destination", R"({"appName":"Chat"})");
  rig.advance(2);
  ASSERT_TRUE(rig.findText("Lighthouse Crew 🌊"));
  const auto arrives = [&](const UserId& userId) {
    site.world.userId = userId == "0" ? "" : userId;
    rig.host().players.local.set(engine::LocalPlayer{.id = userId});
    rig.advance(2);
  };
  arrives("1004");
  EXPECT_FALSE(rig.findText("Lighthouse Crew 🌊"));
  EXPECT_TRUE(rig.findText("Home"));
  tell("Navigations", "Destination", R"({"appName":"Chat"})");
  rig.advance(2);
  EXPECT_FALSE(rig.findText("Lighthouse Crew 🌊"));
  tell("Navigations", "Destination", R"({"appName":"More"})");
  EXPECT_NO_THROW(rig.find("Events/Row/Badge"));  // the page asks for each of them
  arrives("0");
  EXPECT_TRUE(rig.findText("Log In"));
}

TEST_F(HostEventsTest, NobodyWearsWhatTheLastUserWore) {
  const auto dressed = [this] {
    tell("Navigations", "Destination", R"({"appName":"AvatarEditor"})");
    rig.advance(2);
    engine::Scene& scene = rig.engine().scene();
    return std::ranges::any_of(scene.world().children(), [&](const Object* model) {
      const auto* const figure = scene.avatars.dressed(*model);
      return figure && figure->worn.contains("Shirt") && !figure->worn.at("Shirt").empty();
    });
  };
  EXPECT_TRUE(dressed());
  site.world.userId = "1004";
  rig.host().players.local.set(engine::LocalPlayer{.id = "1004"});
  const auto answer = rig.hold("GET", "*/asset/*", httpReply(500, ""));  // their own are on their way
  EXPECT_FALSE(dressed());
}

// The host has a log-in of its own, and changes the user without a word.
TEST(HostSignsIn, EverybodyMeetsTheirOwnFriends) {
  site::Site site;
  site.delay = 1;
  Rig rig{{.settings = {{"AppBridgeStartupController", "false"}}, .site = site.responder()}};
  const auto program = app::start(rig.engine());
  rig.advance(2);
  const auto arrives = [&](const UserId& userId) {
    site.world.userId = userId;
    rig.host().players.local.set(engine::LocalPlayer{.id = userId});
  };
  const auto friends = [&](const UserId& userId) {
    return "Friends (" + std::to_string(site.world.people.at(userId).friends.size()) + ")";
  };
  for (const auto& request : rig.requests()) EXPECT_EQ(request.url.find("users//"), std::string::npos) << request.url;
  arrives("1001");
  rig.advance(5);
  EXPECT_TRUE(rig.findText(friends("1001")));
  arrives("1004");
  rig.advance(0.5);
  arrives("1005");  // while the friends of the one before are on their way
  rig.advance(5);
  EXPECT_NE(friends("1004"), friends("1005"));
  EXPECT_TRUE(rig.findText(friends("1005")));
}

TEST_F(HostEventsTest, TheThemeAndTheLanguageFollowTheHost) {
  const Color dark = rig.find("Home/Contents").get(BackgroundColor);
  rig.host().storage.set("AuthenticatedTheme", "light");
  rig.host().storage.set("KivoraLocaleId", "de-de");
  rig.advance(0.1);
  EXPECT_NE(rig.find("Home/Contents").get(BackgroundColor), dark);
  EXPECT_TRUE(rig.findText("Start"));
}

TEST_F(HostEventsTest, AThemeThatTheSiteRefusesOnceComesAllTheSame) {
  const Color dark = rig.find("Home/Contents").get(BackgroundColor);
  rig.answer("GET", "*v1/themes*", 200, R"({"themeType":"Light"})");
  rig.answer("GET", "*v1/themes*", {httpReply(500, "{}")}, 1);
  tell("UserThemeTypeChangeNotification", "", R"({"Type":"ThemeUpdate"})");
  rig.advance(5);
  EXPECT_NE(rig.find("Home/Contents").get(BackgroundColor), dark);
}

TEST_F(HostEventsTest, TheThemeThatWasChosenLastStays) {
  const auto answerFirst = rig.hold("GET", "*v1/themes*", httpReply(200, R"({"themeType":"Light"})"));
  tell("UserThemeTypeChangeNotification", "", R"({"Type":"ThemeUpdate"})");
  rig.answer("GET", "*v1/themes*", 200, R"({"themeType":"Dark"})");
  tell("UserThemeTypeChangeNotification", "", R"({"Type":"ThemeUpdate"})");
  answerFirst();
  rig.advance(1);
  EXPECT_EQ(rig.host().native.theme.get(), "Dark");
}

TEST(WebView, APageAsksForAChat) {
  Rig rig{{.settings = {{"UniUniversalAppKivoraHybridEvent", "true"}}}};
  const auto program = app::start(rig.engine());
  rig.advance(0.1);
  std::vector<std::string> asked;
  const Connection heard = rig.host().native.broadcasted.connect([&](const engine::NativeHost::Broadcast& said) {
    if (said.type == numberOf(NotificationType::LAUNCH_CONVERSATION)) asked.push_back(said.payload);
  });
  for (const char* message :
       {"{no json", R"({"moduleID":"Navigation","functionName":"startWebChatConversation"})",
        R"({"moduleID":"Other","functionName":"startWebChatConversation","params":{"userId":1}})",
        R"({"moduleID":"Navigation","functionName":"startWebChatConversation","params":{"userId":1002}})"})
    rig.host().browser.message.fire(message, "");
  EXPECT_EQ(asked, std::vector<std::string>{"1002"});
}

}  // namespace
