#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"
#include "widgets/inputs/CheckBox.h"
#include "widgets/inputs/PasswordBox.h"

namespace {

using namespace vuxel;

class PasswordBoxTest : public testing::Test {
 protected:
  void show(const Attributes& input = {}) {
    stage.show([&, input] {
      return Column(
          {}, {{"Password", make<widgets::PasswordBox>({.onToggleCallback = [&](bool was) { toggles.push_back(was); },
                                                        .input = input,
                                                        .attributes = {Size = {300, 40}}})},
               {"Other", TextBox({Size = {300, 40}})}});
    });
    stage.rig.focus(stage.rig.find("Input"));
    stage.rig.step();
  }
  bool isTypingAfter(Vector2 tap) {
    stage.rig.tap(tap);
    stage.rig.step();
    return stage.rig.find("Input").get(IsFocused);
  }
  TextInput kind() { return stage.rig.find("Input").get(TextInputType); }

  static constexpr Vector2 EYE{280, 20}, ELSEWHERE{150, 200};
  Stage stage;
  std::vector<bool> toggles;
};

TEST_F(PasswordBoxTest, TheEyeShowsThePasswordWhileItIsTyped) {
  show();
  EXPECT_EQ(kind(), TextInput::Password);
  EXPECT_TRUE(isTypingAfter(EYE));
  EXPECT_EQ(kind(), TextInput::NoSuggestions);
  EXPECT_TRUE(isTypingAfter(EYE));
  EXPECT_EQ(kind(), TextInput::Password);
  EXPECT_EQ(toggles, (std::vector{true, false}));
}

TEST_F(PasswordBoxTest, ATapElsewhereEndsTheTypingUnlessTheCallerDoes) {
  show();
  EXPECT_FALSE(isTypingAfter(ELSEWHERE));
  show({ManualFocusRelease = true});
  EXPECT_TRUE(isTypingAfter(ELSEWHERE));
}

TEST_F(PasswordBoxTest, LeavesAnotherBoxAlone) {
  show();
  Object& other = stage.rig.find("Other");
  other.set(ManualFocusRelease = true);
  stage.rig.focus(other);
  stage.rig.step();
  EXPECT_FALSE(isTypingAfter(ELSEWHERE));
  EXPECT_TRUE(other.get(IsFocused));
}

TEST(CheckBox, IsActivatedWhileItIsEnabled) {
  for (const bool isEnabled : {true, false}) {
    Stage stage;
    int taps = 0;
    stage.show([&] {
      return make<widgets::CheckBox>({.selected = true, .enabled = isEnabled, .onActivated = [&] { ++taps; }});
    });
    const Object& box = stage.rig.find("Page");
    const std::string before = box.get(Image);
    stage.rig.hover({10, 10});
    stage.rig.step();
    EXPECT_NE(box.get(Image), before);
    stage.rig.click({10, 10});
    stage.rig.step();
    EXPECT_EQ(taps, isEnabled ? 1 : 0);
    EXPECT_EQ(box.findBelow("Mark")->get(Image),
              isEnabled ? "UniApp/graphic/checkbox_checked" : "UniApp/graphic/checkbox_checked_disabled");
  }
}

}  // namespace
