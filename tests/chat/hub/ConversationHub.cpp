#include "chat/hub/ConversationHub.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ChatScreens.h"
#include "common/account/actions.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/User.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace chat {
namespace {

using testing::ElementsAre;

std::vector<std::string> titlesIn(const Rig& rig) {
  std::vector<std::string> shown;
  for (const auto& one : rig.dump()) {
    if (one.path.ends_with("/Title") && one.path.find("Rows") != std::string::npos) shown.push_back(one.text);
  }
  return shown;
}

class HubTest : public testing::Test {
 protected:
  HubTest() { around.store.dispatch(actions::ReceivedOldestConversation{}); }
  void add(const ConversationId& id, const std::string& title, int minute, const std::string& said = "") {
    around.store.dispatch(actions::ReceivedConversation{
        {.id = id, .title = title, .participants = {"1", "2", "3"}, .serverState = ServerState::CREATED}});
    around.store.dispatch(actions::ReceivedMessages{id,
                                                    {{.id = id + "-" + std::to_string(minute),
                                                      .sent = DateTime(2026, 12, 23, 12, minute),
                                                      .messageType = std::string(MessageTypes::PlainText),
                                                      .content = said}}});
    rig.advance(0.1);
  }
  void load() {
    around.store.dispatch(actions::SetAppLoaded{true});
    rig.advance(0.1);
  }
  void showBesideConversations() {
    around.store.dispatch(::actions::SetLocalUserId{site.world.userId});
    thunks::NavigateToRoute(around.store, makeRoute({{.name = AppPage::Chat}}), true);
    around.store.dispatch(::actions::SetFormFactor{FormFactor::WIDE});
    around.show(vuxel::make<ChatScreens>({.isVisible = true}));
  }
  std::vector<std::string> titles() const { return titlesIn(rig); }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around{vuxel::make<ConversationHub>({})};
};

TEST_F(HubTest, ShowsTheLatestFirstAndWhatWasSaid) {
  add("1", "Builders", 1, "two\n words  ");
  add("2", "Racers", 2);
  load();
  EXPECT_THAT(titles(), ElementsAre("Racers", "Builders"));
  EXPECT_TRUE(rig.findText("two  words"));
  add("1", "Builders", 3, "later");
  EXPECT_THAT(titles(), ElementsAre("Builders", "Racers"));
  rig.tap(*rig.findText("Racers"));
  rig.step();
  EXPECT_EQ(activeConversationId(around.store.state()), "2");
}

TEST_F(HubTest, WhatOneReadsStaysWhileOthersMoveToTheTop) {
  for (int i = 10; i < 40; ++i) add(std::to_string(i), "Group " + std::to_string(i), i);
  load();
  rig.drag(rig.find("Scroller/Column"), {0, -720});
  rig.advance(1);
  const Vector2 place = rig.findText("Group 25")->get(PositionOnScreen);
  add("12", "Group 12", 50);
  add("50", "Group 50", 51);
  EXPECT_EQ(rig.findText("Group 25")->get(PositionOnScreen), place);
  add("29", "Group 29", 52);  // the first one in sight
  EXPECT_EQ(rig.findText("Group 25")->get(PositionOnScreen), place);
}

TEST_F(HubTest, APressOpensNobodyElseWhoComesUnderTheFinger) {
  add("1", "Builders", 1);
  add("2", "Racers", 2);
  load();
  const int finger = rig.press(rig.findText("Racers")->get(PositionOnScreen) + Vector2(5, 5));
  rig.step();
  add("1", "Builders", 3);
  rig.release(finger);
  rig.step();
  EXPECT_EQ(activeConversationId(around.store.state()), "");
}

TEST_F(HubTest, FriendsToWhomNobodyHasWrittenComeLast) {
  around.store.dispatch(actions::ReceivedConversation{Conversation::fromUser({.id = "7", .name = "Ada"}, "1")});
  add("1", "Builders", 1);
  load();
  EXPECT_THAT(titles(), ElementsAre("Builders", "Ada"));
}

TEST_F(HubTest, WhatIsUnreadIsBold) {
  add("1", "Builders", 1, "one");
  load();
  const auto looks = [this] { return std::pair(rig.findText("Builders")->get(Font), rig.findText("one")->get(Font)); };
  const auto read = looks();
  around.store.dispatch(actions::ReceivedMessages{.conversationId = "1", .shouldMarkConversationUnread = true});
  rig.advance(0.1);
  EXPECT_NE(looks().first, read.first);
  EXPECT_NE(looks().second, read.second);
}

TEST_F(HubTest, TheNextDayTheClockTimesAreGone) {
  rig.setWallTime(DateTime(2026, 12, 23, 23, 30).GetUnixTimestamp());
  add("1", "Builders", 1);
  load();
  const std::string time = rig.find("Body/Time").get(Text);
  EXPECT_EQ(time, "12:01 PM");
  rig.advance(3610, 10);
  EXPECT_NE(rig.find("Body/Time").get(Text), time);
}

TEST_F(HubTest, ASearchFindsPartsOfTitlesAndEndsWithItsWord) {
  add("1", "Builders", 1);
  add("2", "Racing b.", 2);
  load();
  rig.tap(rig.find("SearchConversations"));
  rig.advance(0.1);
  rig.type("B.");
  rig.advance(0.1);
  EXPECT_THAT(titles(), ElementsAre("Racing b."));
  rig.type("x");
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("No results found."));
  rig.tap(*rig.findText("Cancel"));
  rig.advance(0.1);
  EXPECT_EQ(titles().size(), 2u);
  EXPECT_TRUE(rig.findText("Chat"));
}

TEST_F(HubTest, TheBackButtonEndsTheSearchBeforeItLeavesTheConversationBeside) {
  showBesideConversations();
  add("1", "Builders", 1);
  add("2", "Racers", 2);
  load();
  around.store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "1"}});
  rig.advance(1);
  rig.tap(rig.find("SearchConversations"));
  rig.advance(0.1);
  rig.type("B");
  const auto goBack = [this] {
    rig.back();
    rig.advance(0.1);
    return activeConversationId(around.store.state());
  };
  EXPECT_EQ(goBack(), "1");  // puts the keyboard away
  EXPECT_TRUE(rig.findText("Cancel"));
  EXPECT_EQ(goBack(), "1");
  EXPECT_FALSE(rig.findText("Cancel"));
  EXPECT_EQ(goBack(), "");
}

TEST_F(HubTest, WhoeverSearchesWhileAConversationComesGoesOnWriting) {
  rig.host().device.kind = engine::Platform::Windows;
  showBesideConversations();
  add("1", "Builders", 1);
  load();
  rig.advance(1);
  rig.tap(rig.find("SearchConversations"));
  rig.advance(0.1);
  rig.type("Bui");
  around.store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "1"}});
  rig.advance(1);
  rig.type("l");
  rig.step();
  EXPECT_EQ(rig.find("Box/Input").get(Text), "Buil");
}

TEST_F(HubTest, TellsThatAConversationIsComingWhereNothingElseStands) {
  const auto saysSo = [this] { return static_cast<bool>(rig.engine().root().findBelow("Busy")); };
  site.delay = 1;
  showBesideConversations();
  add("1", "Builders", 1);
  around.store.dispatch(actions::SetOpeningConversation{true});
  rig.advance(0.1);
  EXPECT_FALSE(saysSo()) << "The list is coming, too, and says so";
  load();
  EXPECT_TRUE(saysSo());
  around.store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "1"}});
  rig.advance(0.1);
  EXPECT_FALSE(saysSo()) << "Whoever reads another one no longer waits";
}

TEST_F(HubTest, SaysWhyThereIsNothingToSee) {
  rig.advance(0.1);
  rig.find("Content/Indicator");
  load();
  EXPECT_TRUE(rig.findText("Make friends to start chatting."));
  around.store.dispatch(actions::ReceivedChatSettings{.chatEnabled = false});
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("To chat with friends, turn on chat in your privacy settings."));
  rig.tap(*rig.findText("Privacy Settings"));
  rig.step();
  EXPECT_EQ(currentRoute(around.store.state())->back().name, AppPage::SettingsSubPage);
}

class HubOfSiteTest : public testing::Test {  // with the service's conversations
 protected:
  HubOfSiteTest() {
    around.store.dispatch(::actions::SetLocalUserId{site.world.userId});
    around.show(vuxel::make<ConversationHub>({.isOnTop = true}));
  }
  void search(const char* words) {
    rig.tap(rig.find("SearchConversations"));
    rig.advance(0.1);
    rig.type(words);
    rig.advance(3);
  }
  std::size_t requests(const char* call) const {
    return static_cast<std::size_t>(std::ranges::count_if(rig.requests(), [call](const engine::WebRequest& request) {
      return request.url.find(call) != std::string::npos;
    }));
  }
  std::size_t pages() const { return requests("get-user-conversations"); }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(HubOfSiteTest, ChatThatIsTurnedOnAgainLoads) {
  rig.advance(2);
  around.store.dispatch(actions::ReceivedChatSettings{.chatEnabled = false});
  rig.advance(1);
  const std::size_t before = requests("chat-settings");
  around.store.dispatch(actions::ReceivedChatSettings{.chatEnabled = true});
  rig.advance(1);
  EXPECT_EQ(requests("chat-settings"), before + 1);
}

TEST_F(HubOfSiteTest, ASearchLoadsPagesUntilItHasLookedAtAll) {
  rig.advance(2);
  EXPECT_FALSE(around.store.state()[slices::OldestConversationIsFetched]);
  search("nobody has this name");
  EXPECT_TRUE(around.store.state()[slices::OldestConversationIsFetched]);
  EXPECT_TRUE(rig.findText("No results found."));
}

TEST_F(HubOfSiteTest, AfterAFailureNobodyIsToldThatNothingWasFound) {
  rig.advance(2);
  ASSERT_FALSE(around.store.state()[slices::OldestConversationIsFetched]);
  rig.answer("GET", "https://chat.*/get-user-conversations*", {httpReply(400, "{}")}, 1);
  search("lina");
  EXPECT_FALSE(rig.findText("No results found."));
  EXPECT_NO_THROW(rig.find("End/Retry"));
  rig.type("_");
  rig.advance(3);
  EXPECT_TRUE(rig.findText("lina_limao")) << "The next letter asks again";
}

TEST_F(HubOfSiteTest, APageThatFailsIsNotAskedForAgainAndAgain) {
  rig.advance(2);
  rig.answer("GET", "https://chat.*/get-user-conversations*", 400, "{}");
  const std::size_t before = pages();
  search("nobody has this name");
  rig.advance(20);
  EXPECT_LE(pages(), before + 3);
}

TEST_F(HubOfSiteTest, WhatCouldNotBeLoadedComesWithARetry) {
  rig.answer("GET", "https://chat.*/get-user-conversations*", {httpReply(400, "{}")}, 1);
  rig.advance(2);
  EXPECT_TRUE(titlesIn(rig).empty());
  rig.tap(rig.find("Retry"));
  rig.advance(3);
  EXPECT_FALSE(titlesIn(rig).empty());
}

TEST_F(HubOfSiteTest, WhileNobodyCanSayWhoTheFriendsAreOneIsNotAlone) {
  rig.answer("GET", "*/friends*", 400, "{}");
  std::erase_if(site.world.conversations, [this](const auto& entry) { return entry.second.holds(site.world.userId); });
  rig.advance(2);
  EXPECT_FALSE(rig.findText("Make friends to start chatting."));
  EXPECT_NO_THROW(rig.find("CreateChat"));
  rig.answer("GET", "*/friends*", 200, R"({"data":[{"id":1002,"name":"pixel_heron","isOnline":false}]})");
  rig.tap(rig.find("Content/Retry"));
  rig.advance(2);
  EXPECT_THAT(titlesIn(rig), ElementsAre("pixel_heron"));
}

TEST_F(HubOfSiteTest, WhileAConversationIsOnItsWayOthersCanBeRead) {
  rig.advance(2);
  around.store.dispatch(actions::SetOpeningConversation{true});
  rig.advance(0.1);
  rig.tap(*rig.findText(titlesIn(rig).front()));
  rig.advance(0.1);
  EXPECT_NE(activeConversationId(around.store.state()), "");
}

TEST_F(HubOfSiteTest, ADoubleTapOnAFoundFriendOpensNobodyElse) {
  rig.advance(2);
  search("lina_l");
  const Vector2 place = rig.findText("lina_limao")->get(PositionOnScreen);
  site.delay = 9;
  for (int i = 0; i < 2; ++i) {
    rig.tap(place);
    rig.advance(0.2);
  }
  EXPECT_EQ(requests("start-one-to-one-conversation"), 1u);
}

TEST_F(HubOfSiteTest, AFriendToWhomNobodyHasWrittenGetsAConversation) {
  rig.advance(2);
  search("lina_l");
  rig.tap(*rig.findText("lina_limao"));
  rig.tap(*rig.findText("lina_limao"));
  rig.advance(1);
  const ConversationId opened = activeConversationId(around.store.state());
  EXPECT_TRUE(site.world.conversations.contains(opened));
  EXPECT_EQ(around.store.state()[slices::Location].history.size(), 2u);
}

TEST_F(HubOfSiteTest, WhoeverWritesToAFriendWhoseConversationIsOnItsWayWritesToNobodyElse) {
  rig.advance(2);
  rig.tap(*rig.findText(titlesIn(rig).front()));
  rig.advance(0.1);
  ASSERT_NE(activeConversationId(around.store.state()), "");
  rig.answer("POST", "*/start-one-to-one-conversation", 503, "{}");
  search("lina_l");
  rig.tap(*rig.findText("lina_limao"));
  rig.advance(0.1);
  EXPECT_EQ(activeConversationId(around.store.state()), "") << "On a tablet it stands beside the list";
}

}  // namespace
}  // namespace chat
