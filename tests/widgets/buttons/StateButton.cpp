#include "widgets/buttons/StateButton.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/input/Selection.h"
#include "tests/widgets/Stage.h"

namespace {

using namespace vuxel;
using testing::ElementsAre;
using enum widgets::ButtonState;

class StateButtonTest : public testing::Test {
 protected:
  void show(bool isDisabled, bool isLoading = false) {
    stage.show([=, this] {
      return make<widgets::StateButton>(
          {.theme = {{Default, {.Background = RED, .Border = RED, .Content = RED}}, {Pressed, {.Background = BLUE}}},
           .text = "Save",
           .isDisabled = isDisabled,
           .isLoading = isLoading,
           .onActivated = [this] { ++presses; },
           .stateChanged = [this](auto, auto to) { states.push_back(to); },
           .attributes = {Size = {100, 40}}});
    });
  }
  std::vector<widgets::ButtonState> take() { return std::exchange(states, {}); }

  static constexpr Color RED{1, 0, 0}, BLUE{0, 0, 1};
  static constexpr Vector2 INSIDE{50, 20}, OUTSIDE{50, 200};
  Stage stage;
  std::vector<widgets::ButtonState> states;
  int presses = 0;
};

TEST_F(StateButtonTest, FollowsFingerMouseAndGamepad) {
  show(false);
  const int finger = stage.rig.press(INSIDE);
  stage.rig.step();
  const Object& button = stage.rig.find("Page");
  EXPECT_EQ(button.get(ImageColor), BLUE);
  EXPECT_EQ(button.findBelow("Text")->get(TextColor), RED);
  stage.rig.release(finger);
  stage.rig.step();
  EXPECT_THAT(take(), ElementsAre(Pressed, Default));

  stage.rig.hover(INSIDE);
  stage.rig.step();
  stage.rig.click(INSIDE);
  stage.rig.step();
  stage.rig.hover(OUTSIDE);
  stage.rig.step();
  EXPECT_THAT(take(), ElementsAre(Hover, Pressed, Hover, Default));

  stage.rig.engine().selection().set(button.ref());
  stage.rig.step();
  stage.rig.pad(KeyCode::ButtonA);
  stage.rig.step();
  EXPECT_THAT(take(), ElementsAre(Selected, SelectedPressed, Selected));
  EXPECT_EQ(presses, 3);
}

TEST_F(StateButtonTest, TakesNothingWhileItIsDisabledOrLoads) {
  for (const auto& [isDisabled, isLoading] : {std::pair(true, false), {false, true}}) {
    show(isDisabled, isLoading);
    take();
    stage.rig.tap(INSIDE);
    stage.rig.step();
    EXPECT_THAT(take(), ElementsAre());
    show(false);
    EXPECT_THAT(take(), ElementsAre(Default));
  }
  EXPECT_EQ(presses, 0);
}

TEST_F(StateButtonTest, AToggleChangesItsLookUnderTheFinger) {
  const auto show = [this](bool isOn) {
    stage.show([=] {
      return widgets::ToggleButton(
          {.on = isOn,
           .onIcon = "UniApp/icons/status_PG",
           .offIcon = "UniApp/icons/status_TPG",
           .theme = {.On = {{Default, {.Background = RED, .Border = RED, .Content = RED}},
                            {Pressed, {.Content = BLUE}}},
                     .Off = {{Default, {.Background = BLUE, .Border = BLUE, .Content = BLUE}}}},
           .button = {.attributes = {Size = {100, 40}}}});
    });
  };
  show(false);
  stage.rig.press(INSIDE);
  stage.rig.step();
  const Object& button = stage.rig.find("Page");
  EXPECT_EQ(button.get(ImageColor), BLUE);
  show(true);
  EXPECT_EQ(button.get(ImageColor), RED);
  EXPECT_EQ(button.findBelow("Icon")->get(ImageColor), BLUE);
  EXPECT_EQ(button.findBelow("Icon")->get(Image), "UniApp/icons/status_PG");
}

}  // namespace
