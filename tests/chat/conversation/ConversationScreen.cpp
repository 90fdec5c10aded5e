#include "chat/conversation/ConversationScreen.h"

#include <gtest/gtest.h>

#include "chat/records/DialogType.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/ChatEventReceiver.h"
#include "chat/sync/thunks.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace chat {
namespace {

using namespace vuxel;

class ConversationScreenTest : public testing::Test {
 protected:
  ConversationScreenTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = me});
    around.store.dispatch(actions::SetLocalUserId{me});
    around.store.dispatch(actions::SetFormFactor{FormFactor::COMPACT});
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    (void)thunks::FetchChatData(around.session);
    rig.advance(1);
  }
  void open(const ConversationId& id, bool isOnTop = true) {
    const Element screen = make<ConversationScreen>({.conversationId = id, .isOnTop = isOnTop});
    around.show(Provide(DialogType::Centered, {{"Screen-" + id, screen}}));
    rig.advance(1);
  }
  Shared<Conversation> talk(const ConversationId& id) { return around.store.state()[slices::Conversations].get(id); }
  std::size_t countOf(const std::string& text) const {
    return static_cast<std::size_t>(std::ranges::count(rig.dump(), text, &Rig::Shown::text));
  }

  site::Site site;
  const UserId me = site.world.userId;
  Rig rig{{.viewport = {375, 667}, .site = site.responder()}};
  Surroundings around;
  ChatEventReceiver events{around.session};
};

TEST_F(ConversationScreenTest, OnlyWhatThePersonSeesIsRead) {
  site::Conversation& there = site.world.conversations.at("4003");
  site.world.say(there, "1004", "One thing");
  open("4003", false);
  EXPECT_GT(there.unreadBy(me), 0);
  open("4003");
  EXPECT_EQ(there.unreadBy(me), 0);
  site.world.say(there, "1004", "One more thing");
  rig.advance(1);
  EXPECT_EQ(countOf("One more thing"), 1u);
  EXPECT_EQ(there.unreadBy(me), 0);
}

TEST_F(ConversationScreenTest, WhatIsSentStandsThereOnceAndInOrder) {
  open("4006");
  rig.focus(rig.find("Field/Input"));
  for (const char* const text : {"/shrug", "two", "three"}) {
    rig.type(text);
    rig.key(KeyCode::Return);
  }
  rig.step();
  const auto order = [&] {
    const double two = rig.findText("two")->get(PositionOnScreen).y;
    return rig.findText("¯\\_(ツ)_/¯")->get(PositionOnScreen).y < two &&
           two < rig.findText("three")->get(PositionOnScreen).y;
  };
  for (int frame = 0; frame < 60; ++frame) {
    EXPECT_TRUE(order()) << frame;
    rig.step();
  }
  EXPECT_EQ(countOf("two"), 1u);
  EXPECT_TRUE(talk("4006")->sendingMessages.empty());
}

TEST_F(ConversationScreenTest, WhatWasSaidBeforeIsThereAfterSending) {
  std::vector<site::Message>& messages = site.world.conversations.at("4003").messages;
  messages.erase(messages.begin(), messages.end() - 4);
  const std::string first = messages.front().text;
  open("4003");
  ASSERT_TRUE(talk("4003")->fetchedOldestMessage);
  ASSERT_TRUE(rig.findText(first));
  rig.focus(rig.find("Field/Input"));
  rig.type("new");
  rig.key(KeyCode::Return);
  rig.advance(1);
  open("4006");
  open("4003");
  EXPECT_TRUE(rig.findText("new"));
  EXPECT_TRUE(rig.findText(first));
}

TEST_F(ConversationScreenTest, WhatItsPeoplePlayHangsFromTheBar) {
  open("4001");
  EXPECT_TRUE(rig.findText("Join"));
  rig.tap(rig.find("Buttons/Games"));
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Join"));
  rig.tap(rig.find("Buttons/Games"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Join"));
  rig.focus(rig.find("Field/Input"));  // as it has by itself where there are keys
  rig.tap(*rig.findText("Lighthouse Keepers"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Pin Game"));
  rig.tap({10, 10});
  rig.advance(1);
  rig.tap(rig.find("Field/Input"));
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Join")) << "It gives way to who writes";
}

TEST_F(ConversationScreenTest, AGreetingBreaksTheIce) {
  ConversationId id;
  const Conversation draft{.title = "New", .participants = {"1003", "1004"}};
  thunks::CreateConversation(around.session, draft).andThen([&](const auto& made) { id = made; });
  rig.advance(1);
  open(id);
  rig.tap(rig.find("Greeting/Button"));
  rig.advance(1);
  EXPECT_EQ(site.world.conversations.at(id).messages.back().text, "👋 Hello!");
  EXPECT_THROW(rig.find("Greeting"), Failure);
}

TEST_F(ConversationScreenTest, WithoutAConnectionItCanBeTriedAgain) {
  rig.answer("GET", "*get-messages*", {httpReply(400, "{}")}, 1);
  open("4001");
  const std::size_t before = talk("4001")->messages.size();
  rig.tap(rig.find("History/More"));
  rig.advance(3);
  EXPECT_GT(talk("4001")->messages.size(), before);
}

TEST_F(ConversationScreenTest, WhoIsNoLongerInItReturnsToTheList) {
  around.store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4001"}});
  open("4001");
  around.store.dispatch(actions::RemovedConversation{"4001"});
  rig.advance(0.1);
  EXPECT_EQ(activeConversationId(around.store.state()), "");
}

TEST_F(ConversationScreenTest, OthersHearOfTypingEveryThreeSeconds) {
  open("4001");
  rig.focus(rig.find("Field/Input"));
  for (int i = 0; i < 50; ++i) {
    rig.type("a");
    rig.advance(0.1);
  }
  EXPECT_EQ(
      std::ranges::count_if(rig.requests(), [](const auto& request) { return request.url.ends_with("typing-status"); }),
      2);
}

TEST_F(ConversationScreenTest, AtADeskWhoeverComesBackJustWrites) {
  rig.host().device.kind = engine::Platform::Windows;
  open("4001", false);
  rig.type("to another page ");
  rig.step();
  for (const bool isOnTop : {true, false, true}) open("4001", isOnTop);
  rig.type("here");
  rig.step();
  EXPECT_EQ(rig.find("Field/Input").get(Text), "here");

  open("4001", false);
  rig.key(KeyCode::Escape, true);
  open("4001");
  rig.key(KeyCode::Escape, false);
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Join")) << "The key that leads back closes no games";

  rig.host().device.kind = engine::Platform::Android;
  for (const bool isOnTop : {false, true}) open("4001", isOnTop);
  EXPECT_FALSE(rig.engine().input().focusedBox()) << "A keyboard would come up";
}

TEST_F(ConversationScreenTest, WhatWasNotSentYetIsStillThere) {
  open("4001");
  rig.focus(rig.find("Field/Input"));
  rig.type("I was about to");
  rig.step();
  open("4006");
  EXPECT_EQ(rig.find("Field/Input").get(Text), "");
  open("4001");
  EXPECT_EQ(rig.find("Field/Input").get(Text), "I was about to");
}

}  // namespace
}  // namespace chat
