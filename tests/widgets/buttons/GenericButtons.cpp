#include <gtest/gtest.h>

#include "common/style/AppStyleProvider.h"
#include "tests/widgets/Stage.h"
#include "widgets/buttons/GenericIconButton.h"
#include "widgets/buttons/GenericTextButton.h"

namespace {

using namespace vuxel;

constexpr Color RED(1, 0, 0), GREEN(0, 1, 0), BLUE(0, 0, 1);

TEST(GenericTextButton, ShowsItsStateAndTellsOfEveryTap) {
  struct Case {
    bool isDisabled, isLoading, isPressed;
    Color fill;
    double transparency;
  };
  for (const Case& c : {Case{false, false, false, RED, 0}, Case{false, false, true, GREEN, 0.2},
                        Case{true, false, true, BLUE, 0.5}, Case{false, true, false, BLUE, 0.5}}) {
    Stage stage;
    int taps = 0;
    stage.show([&] {
      return make<widgets::GenericTextButton>(
          {.themeSettings = {.Color = RED, .OnPress = {GREEN, 0.2}, .Disabled = {BLUE, 0.5}, .Text = RED},
           .text = "Join",
           .isDisabled = c.isDisabled,
           .isLoading = c.isLoading,
           .onActivated = [&] { ++taps; },
           .attributes = {Size = {100, 40}}});
    });
    const int finger = c.isPressed ? stage.rig.press({50, 20}) : 0;
    stage.rig.step();
    const Object& button = stage.rig.find("Page");
    EXPECT_EQ(button.get(ImageColor), c.fill);
    for (const double shown : {button.get(ImageTransparency), button.findBelow("Text")->get(TextTransparency),
                               button.findBelow("Border")->get(ImageTransparency)}) {
      EXPECT_EQ(shown, c.transparency);
    }
    EXPECT_EQ(button.findBelow("Shimmer") != nullptr, c.isLoading);
    c.isPressed ? stage.rig.release(finger) : stage.rig.tap(button);
    stage.rig.step();
    EXPECT_EQ(taps, 1);
  }
}

TEST(GenericIconButton, OneLookWinsAndLoadingTakesNoTap) {
  using States = AppTheme::States;
  struct Case {
    bool isDisabled, isLoading, isPressed, isChecked;
    Color States::*look;
    bool isOn;  // in the design system's colours
  };
  for (const Case& c :
       {Case{false, false, false, false, &States::Off, false}, Case{false, false, false, true, &States::On, true},
        Case{false, false, true, true, &States::OnPress, true}, Case{false, true, true, false, &States::Loading, false},
        Case{false, true, false, true, &States::Loading, true}, Case{true, false, true, true, &States::Disabled, false},
        Case{true, true, false, false, &States::Disabled, false}}) {
    for (const bool isNew : {false, true}) {
      Stage stage;
      int taps = 0;
      Color icon, border, fill;
      stage.show([&] {
        const auto& looks = appTheme().IconButton;
        fill = looks.Fill.*c.look;
        border = looks.Border.*c.look;
        icon = looks.Icon.*c.look;
        if (isNew) {
          fill.transparency = 1;
          border = {theme().SecondaryDefault, border.transparency};
          icon = {c.isOn ? theme().ContextualPrimaryDefault : theme().SecondaryDefault, icon.transparency};
        }
        return Frame({Size = 44}, {{"Button", make<widgets::GenericIconButton>({.isChecked = c.isChecked,
                                                                                .isDisabled = c.isDisabled,
                                                                                .isLoading = c.isLoading,
                                                                                .withNewThemeProvider = isNew,
                                                                                .onActivated = [&] { ++taps; }})}});
      });
      const int finger = c.isPressed ? stage.rig.press({20, 20}) : 0;
      stage.rig.step();
      const Object& button = stage.rig.find("Button");
      EXPECT_EQ(button.get(ImageColor), fill);
      EXPECT_EQ(button.findBelow("Border")->get(ImageColor), border);
      EXPECT_EQ(button.findBelow("Icon")->get(ImageColor), icon);
      EXPECT_EQ(button.findBelow("Shimmer") != nullptr, c.isLoading && !c.isDisabled);
      c.isPressed ? stage.rig.release(finger) : stage.rig.tap(button);
      stage.rig.step();
      EXPECT_EQ(taps, c.isLoading ? 0 : 1);
    }
  }
}

}  // namespace
