#include "widgets/toasts/Toast.h"

#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/navigation/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/toasts/slices.h"
#include "common/toasts/thunks.h"
#include "engine/Rig.h"

namespace {

using namespace vuxel;

class ToastTest : public testing::TestWithParam<const char*> {
 protected:
  ToastTest() {
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    around.store.dispatch(actions::SetTopBarHeight{64});
    around.show(make<widgets::Toast>({.displayOrder = 13}));
    rig.step();
  }
  void show(const char* message, ToastType type = ToastType::InformationMessage) {
    thunks::ShowToast(around.store,
                      {.toastType = type, .toastMessage = message, .isLocalized = true, .universeId = "3001"});
  }
  bool isShown(const char* message) { return static_cast<bool>(rig.findText(message)); }

  Rig rig{{.settings = {{"UniAppUseUIKivoToasts2", GetParam()}}}};
  Surroundings around;
};

TEST_P(ToastTest, ComesStaysAndGoes) {
  show("");
  rig.advance(1);
  show("Saved");
  rig.advance(1);
  EXPECT_TRUE(isShown("Saved"));
  rig.advance(2);
  EXPECT_TRUE(isShown("Saved"));
  rig.advance(3);
  EXPECT_FALSE(isShown("Saved"));
  EXPECT_FALSE(around.store.state()[slices::CurrentToastMessage]);
}

TEST_P(ToastTest, OnlyTheNewestWaits) {
  show("First");
  rig.advance(0.5);
  show("Second");
  rig.step();
  show("Third");
  rig.advance(1.5);
  EXPECT_FALSE(isShown("First"));
  EXPECT_TRUE(isShown("Third"));
  rig.advance(4);
  EXPECT_FALSE(isShown("Second"));
}

TEST_P(ToastTest, EachIsShownForThreeSecondsHoweverLateItFollows) {
  for (const double late : {2.9, 3.2, 3.5, 3.8, 4.1}) {
    show("First");
    rig.advance(late);
    show("Second");
    rig.advance(3);
    EXPECT_TRUE(isShown("Second")) << late;
    rig.advance(3);
    EXPECT_FALSE(isShown("Second")) << late;
  }
}

TEST_P(ToastTest, ATapOnTheOldOneDoesNotTakeTheNewOneAway) {
  show("First");
  rig.advance(1);
  show("Second");
  rig.tap(*rig.findText("First"));
  rig.advance(1.5);
  EXPECT_TRUE(isShown("Second"));
}

TEST(Toast, StandsBelowTheTopBarAndWhereOneSignsInBelowTheStatusBar) {
  Rig rig;
  Surroundings around;
  around.store.dispatch(actions::SetScreenSize{{375, 667}});
  around.store.dispatch(actions::SetStatusBarHeight{40});
  around.show(make<widgets::Toast>({.displayOrder = 13}));
  thunks::ShowToast(around.store, {.toastMessage = "Hello", .isLocalized = true});
  rig.advance(1);
  const auto top = [&] {
    rig.step();
    return rig.findText("Hello")->get(PositionOnScreen).y;
  };
  const double first = top();
  EXPECT_GT(first, 40);
  around.store.dispatch(actions::SetLocalUserId{"1001"});
  EXPECT_EQ(top(), first + 44);  // the chat's bar
  around.store.dispatch(actions::SetTopBarHeight{130});
  EXPECT_EQ(top(), first + 90);
  around.store.dispatch(actions::SetLocalUserId{""});
  EXPECT_EQ(top(), first);
}

TEST_P(ToastTest, AGameThatCouldNotBeStartedOpensItsDetails) {
  show("No start", ToastType::QuickLaunchError);
  rig.advance(1);
  rig.tap(*rig.findText("No start"));
  rig.advance(2);
  EXPECT_EQ(getCurrentPage(around.store.state()).key(), "GameDetail:3001");
  EXPECT_FALSE(isShown("No start"));
}

INSTANTIATE_TEST_SUITE_P(BothLooks, ToastTest, testing::Values("false", "true"));

}  // namespace
