#include "chat/screens/ChatNotices.h"

#include <gtest/gtest.h>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ChatScreens.h"
#include "common/account/actions.h"
#include "common/navigation/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/toasts/slices.h"
#include "engine/Rig.h"
#include "site/Site.h"
#include "widgets/toasts/Toast.h"

namespace chat {
namespace {

class NoticesTest : public testing::Test {
 protected:
  NoticesTest() {
    around.store.dispatch(::actions::SetScreenSize{{375, 667}});
    around.show(vuxel::Fragment(
        {{"Toast", vuxel::make<widgets::Toast>({.displayOrder = 13})}, {"Notices", vuxel::make<ChatNotices>({})}}));
    rig.step();
  }
  void alert(const char* title, const char* id) {
    Alert news = newAlert(title, "");
    news.id = id;
    around.store.dispatch(actions::ShowAlert{std::move(news)});
    rig.advance(0.1);
  }
  bool sees(const char* shown) const { return static_cast<bool>(rig.findText(shown)); }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(NoticesTest, AlertsComeOneAfterTheOtherUntilEachIsConfirmed) {
  around.store.dispatch(actions::SetRoute{Intent::Conversation});
  alert("Feature.Chat.Heading.FailedToLeaveGroup", "9");
  alert("Feature.Chat.Heading.FailedToRemoveUser", "10");
  EXPECT_TRUE(sees("Could Not Leave Group"));
  rig.tap(*rig.findText("Could Not Leave Group"));  // in the window: nothing happens
  rig.advance(0.1);
  EXPECT_TRUE(sees("Could Not Leave Group"));
  rig.tap({180, 20});  // beside it
  rig.advance(0.1);
  EXPECT_TRUE(sees("Could Not Remove User"));
  rig.tap(*rig.findText("Confirm"));
  rig.advance(0.1);
  EXPECT_FALSE(sees("Could Not Remove User"));
  EXPECT_TRUE(around.store.state()[slices::Alerts].empty());
  EXPECT_EQ(around.store.state()[slices::Location].history.size(), 2u);
}

TEST_F(NoticesTest, TheBackButtonConfirmsAnAlertAndLeavesNothing) {
  around.store.dispatch(::actions::SetLocalUserId{site.world.userId});
  thunks::NavigateToRoute(around.store, makeRoute({{.name = AppPage::Chat}}), true);
  around.show(vuxel::Fragment(
      {{"Screens", vuxel::make<ChatScreens>({.isVisible = true})}, {"Notices", vuxel::make<ChatNotices>({})}}));
  around.store.dispatch(actions::SetRoute{Intent::CreateChat});
  alert("Feature.Chat.Heading.FailedToLeaveGroup", "1");
  const auto goBack = [this] {
    rig.back();
    rig.advance(0.1);
    return around.store.state()[slices::Location].history.size();
  };
  EXPECT_EQ(goBack(), 2u);
  EXPECT_FALSE(sees("Could Not Leave Group"));
  EXPECT_EQ(goBack(), 1u);
}

TEST_F(NoticesTest, AToastIsShownOnceAndMakesRoomForTheNext) {
  const auto show = [&](ToastIDs id, const char* message) {
    around.store.dispatch(actions::ShowToast{{id, message}});
    rig.advance(1);
  };
  show(ToastIDs::PIN_GAME_FAILED, "Feature.Chat.Message.PinFailed");
  const auto first = around.store.state()[slices::CurrentToastMessage];
  show(ToastIDs::PIN_GAME_FAILED, "Feature.Chat.Message.PinFailed");
  EXPECT_EQ(around.store.state()[slices::CurrentToastMessage], first);
  show(ToastIDs::NETWORK_ERROR, "Feature.Chat.Response.NetworkError");
  EXPECT_TRUE(sees("Something went wrong with the network. Please try again."));
  EXPECT_TRUE(around.store.state()[slices::Toast]);
  rig.advance(5);
  EXPECT_FALSE(sees("Something went wrong with the network. Please try again."));
  EXPECT_FALSE(around.store.state()[slices::Toast]);
}

}  // namespace
}  // namespace chat
