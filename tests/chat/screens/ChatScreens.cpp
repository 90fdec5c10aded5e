#include "chat/screens/ChatScreens.h"

#include <gtest/gtest.h>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "common/events/NotificationType.h"
#include "common/games/LaunchGame.h"
#include "common/navigation/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "engine/Rig.h"

namespace chat {
namespace {

using namespace vuxel;

// Shows what it is told, and lets one type.
template <Intent INTENT>
Element plainScreen(const Route& route, bool isOnTop) {
  const std::string name = std::string(toText(INTENT)) + route.parameters.conversationId;
  return Frame({Size = WHOLE}, {{"Name", TextLabel({Text = name + (isOnTop ? "!" : ""), Size = {WHOLE, 40}})},
                                {"Input", TextBox({Size = {WHOLE, 40}, Position = {0, 50}})}});
}

class ChatScreensTest : public testing::Test {
 protected:
  ChatScreensTest() {
    ScreenRegistration(Intent::ConversationHub, plainScreen<Intent::ConversationHub>);
    ScreenRegistration(Intent::Conversation, plainScreen<Intent::Conversation>);
    ScreenRegistration(Intent::CreateChat, plainScreen<Intent::CreateChat>);
    thunks::NavigateToRoute(around.store, makeRoute({{.name = AppPage::Chat}}), true);
    turn({375, 667});
    around.show(make<ChatScreens>({.isVisible = true}));
    rig.advance(0.1);
  }
  ~ChatScreensTest() override {
    for (const auto& [intent, screen] : _before) ScreenRegistration(intent, screen);
  }
  void turn(Vector2 size) {
    rig.host().screen.viewport.set(size);
    around.store.dispatch(::actions::SetScreenSize{size});
    around.store.dispatch(::actions::SetFormFactor{formFactorOf(size, false)});
    rig.advance(0.1);
  }
  void open(Intent intent, ConversationId id = {}, std::optional<Intent> popTo = {}) {
    around.store.dispatch(actions::SetRoute{intent, {.conversationId = std::move(id)}, popTo});
    rig.advance(1);
  }
  bool sees(const char* shown) const { return static_cast<bool>(rig.findText(shown)); }

  Rig rig;
  Surroundings around;

 private:
  const std::vector<std::pair<Intent, ScreenRegistration::Make>> _before = {
      {Intent::ConversationHub, screenFor(Intent::ConversationHub)},
      {Intent::Conversation, screenFor(Intent::Conversation)},
      {Intent::CreateChat, screenFor(Intent::CreateChat)}};
};

TEST_F(ChatScreensTest, OnAPhoneScreensSlideOverEachOtherAndStay) {
  EXPECT_TRUE(sees("ConversationHub!"));
  rig.find("ConversationHub/Place/Content/Input").set(Text = "typed");
  around.store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "7"}});
  rig.advance(0.1);
  EXPECT_TRUE(sees("ConversationHub"));  // on its way out
  EXPECT_TRUE(sees("Conversation7!"));
  EXPECT_FALSE(around.store.state()[slices::TabBarVisible]);
  rig.advance(1);
  EXPECT_FALSE(sees("ConversationHub"));
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(sees("ConversationHub!"));
  EXPECT_TRUE(sees("typed"));
  EXPECT_FALSE(sees("Conversation7"));
  EXPECT_TRUE(around.store.state()[slices::TabBarVisible]);
}

TEST_F(ChatScreensTest, OnATabletTheOpenConversationStandsBesideTheOthers) {
  turn({1024, 768});
  open(Intent::Conversation, "7", Intent::ConversationHub);
  EXPECT_TRUE(sees("ConversationHub!"));
  EXPECT_TRUE(sees("Conversation7!"));
  open(Intent::Conversation, "8", Intent::ConversationHub);
  EXPECT_FALSE(sees("Conversation7"));
  open(Intent::CreateChat);
  EXPECT_TRUE(sees("ConversationHub"));  // all seen, but only the window can be touched
  EXPECT_TRUE(sees("Conversation8"));
  EXPECT_TRUE(sees("CreateChat!"));
  turn({768, 1024});
  EXPECT_TRUE(sees("CreateChat!"));
  EXPECT_FALSE(sees("Conversation8"));
}

TEST_F(ChatScreensTest, WhatLiesBehindAGameOrAPageIsNotSeen) {
  open(Intent::Conversation, "7");
  LaunchGame({.placeId = "2001"});
  rig.advance(0.1);
  EXPECT_FALSE(sees("Conversation7!"));
  rig.hover({10, 10});  // before it has come
  rig.key(KeyCode::W);  // in the game
  rig.advance(0.1);
  EXPECT_FALSE(sees("Conversation7!"));
  rig.fire("host.event", {"AppInput", "Focused", "{}"});
  rig.advance(0.1);
  EXPECT_TRUE(sees("Conversation7!"));
  broadcast(NotificationType::VIEW_NOTIFICATIONS);
  rig.advance(0.1);
  EXPECT_FALSE(sees("Conversation7!"));
  rig.fire("host.event", {"AppInput", "Focused", "{}"});
  thunks::NavigateDown(around.store, {.name = AppPage::GameDetail, .detail = "3001"}, true);
  rig.advance(0.1);
  EXPECT_FALSE(sees("Conversation7!"));
  LaunchGame({.placeId = "2001"});  // which never comes
  rig.advance(0.1);
  thunks::NavigateBack(around.store, true);
  rig.advance(0.1);
  EXPECT_TRUE(sees("Conversation7!"));
}

TEST_F(ChatScreensTest, ARouteToAScreenThatLiesThereLeadsBackToIt) {
  open(Intent::Conversation, "7");
  open(Intent::CreateChat);
  open(Intent::Conversation, "7");
  EXPECT_TRUE(sees("Conversation7!"));
  EXPECT_FALSE(sees("CreateChat"));
}

}  // namespace
}  // namespace chat
