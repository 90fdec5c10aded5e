#include "widgets/alerts/AlertWindow.h"

#include <gtest/gtest.h>

#include "common/screen/actions.h"
#include "tests/widgets/Stage.h"

namespace {

using namespace vuxel;

class AlertWindowTest : public testing::Test {
 protected:
  void show(widgets::AlertWindowProps props, Vector2 screen = {375, 667}) {
    stage.rig.host().screen.viewport.set(screen);
    stage.store.dispatch(actions::SetScreenSize{screen});
    props.onConfirm = [this] { ++confirmations; };
    props.onCancel = [this] { ++cancels; };
    stage.show([props] { return make<widgets::AlertWindow>(props); });
  }
  Vector2 sizeOf(const char* path) { return stage.rig.find(path).get(SizeOnScreen); }

  Stage stage;
  int confirmations = 0, cancels = 0;
};

TEST_F(AlertWindowTest, AsksAndTellsTheAnswer) {
  show({.titleText = "Log Out",
        .messageText = "Are you sure you want to log out?",
        .confirmButtonText = "Log Out",
        .hasCancelButton = true});
  stage.rig.picture("alert.png");
  EXPECT_EQ(sizeOf("Page").x, 335);
  EXPECT_EQ(sizeOf("Confirm"), (Vector2{142.5, 36}));
  stage.rig.tap(stage.rig.find("Confirm"));
  stage.rig.tap(*stage.rig.findText("Cancel"));
  stage.rig.settle();
  EXPECT_EQ(std::pair(confirmations, cancels), std::pair(1, 1));
}

TEST_F(AlertWindowTest, WaitsForWhatWasConfirmed) {
  show({.titleText = "Buy", .confirmButtonText = "Buy Now", .isConfirming = true}, {900, 600});
  EXPECT_EQ(sizeOf("Page").x, 400);
  EXPECT_EQ(sizeOf("Confirm").x, 360);
  EXPECT_FALSE(stage.rig.findText("Buy Now"));
  stage.rig.tap(stage.rig.find("Confirm"));
  stage.rig.step();
  EXPECT_EQ(confirmations, 0);
}

TEST_F(AlertWindowTest, CanCountOnLessThanTheScreen) {
  for (const auto& [container, width] : {std::pair(400, 360), {500, 400}}) {
    show({.containerWidth = static_cast<double>(container), .titleText = "Alert"}, {900, 600});
    EXPECT_EQ(sizeOf("Page").x, width);
  }
}

TEST_F(AlertWindowTest, KeepsItsButtonsOnTheScreenHoweverLongTheMessage) {
  std::string message;
  for (int i = 0; i < 40; ++i) message += "You have played for a long time. ";
  show({.titleText = "Alert", .messageText = message, .confirmButtonText = "OK"}, {667, 375});
  stage.rig.picture("alert-long.png");
  stage.rig.tap(*stage.rig.findText("OK"));
  stage.rig.step();
  EXPECT_EQ(confirmations, 1);
}

TEST(AlertWindow, WrapsALongTitleWhereTheSettingSaysSo) {
  for (const bool wraps : {false, true}) {
    Stage stage({.settings = {{"UniAppPremiumUpdatePrompt3", wraps ? "true" : "false"}}});
    stage.show([] {
      return make<widgets::AlertWindow>({.titleText = "Your membership has become something else altogether"});
    });
    const double height = stage.rig.find("Title").get(SizeOnScreen).y;
    EXPECT_EQ(height > 50, wraps) << height;
  }
}

}  // namespace
