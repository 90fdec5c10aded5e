#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/Rig.h"
#include "localization_tools/controls/Button.h"
#include "localization_tools/controls/Checkbox.h"
#include "localization_tools/controls/CounterLines.h"
#include "localization_tools/controls/IconButton.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace localization_tools;
using vuxel::Element;

struct ShownProps {
  Callback<Element()> draw = {};
  bool operator==(const ShownProps&) const = default;
};

class Shown final : public vuxel::Component<ShownProps> {
  Element render() override { return props.draw(); }
};

struct Stage {
  Rig rig;
  const ObjectRef layer = create(vuxel::ScreenLayer);
  std::unique_ptr<vuxel::Tree> tree;

  void show(Callback<Element()> draw) {
    layer->setParent(&rig.engine().root());
    tree =
        std::make_unique<vuxel::Tree>(ForgewellThemeProvider(vuxel::make<Shown>({std::move(draw)})), layer, "Control");
    rig.settle();
  }
};

TEST(Controls, ADisabledButtonStillAnswersUnlessItIsLabeled) {
  Stage stage;
  int clicks = 0;
  const auto count = [&] { ++clicks; };
  stage.show([&] {
    return vuxel::make<Button>({.text = "Go", .size = {100, 35}, .disabled = true, .onClick = count});
  });
  stage.rig.tap({50, 10});
  stage.rig.settle();
  EXPECT_EQ(clicks, 1);
  stage.show([&] { return LabeledButton({.buttonText = "Go", .disabled = true, .onClick = count}); });
  stage.rig.tap({250, 10});
  stage.rig.settle();
  EXPECT_EQ(clicks, 1);
  stage.show([&] { return LabeledButton({.buttonText = "Go", .onClick = count}); });
  stage.rig.advance(1);  // no double tap
  stage.rig.tap({250, 10});
  stage.rig.settle();
  EXPECT_EQ(clicks, 2);
}

TEST(Controls, ButtonsLightUpUnderThePointerButAPressedOneStays) {
  Stage stage;
  for (const bool isPressed : {false, true}) {
    stage.show([&] { return vuxel::make<IconButton>({.buttonText = "Export", .activated = isPressed}); });
    stage.rig.hover({25, 25});
    stage.rig.settle();
    const Theme theme = ForgewellTheme(stage.rig.host().tool);
    EXPECT_EQ(stage.rig.find("Content").get(BackgroundColor), isPressed ? theme.Pressed : theme.Hover);
    stage.rig.hover({200, 200});
    stage.rig.settle();
    EXPECT_EQ(stage.rig.find("Content").get(BackgroundColor), isPressed ? theme.Pressed : theme.MainBackground);
  }
}

TEST(Controls, CountersTellWhetherThereIsAnythingToDo) {
  Stage stage;
  const CounterColors colors = {.enabledColor = {1, 0, 0}, .disabledColor = {0, 1, 0}};
  int clicks = 0;
  const auto rows = [&](int count, bool isChecked) {
    stage.show(
        [&] { return NumRowsLine("Add: ", count, {.checked = isChecked, .onClicked = [&] { ++clicks; }}, colors); });
    return stage.rig.findText("Add: " + std::to_string(count) + " rows")->get(TextColor);
  };
  EXPECT_EQ(rows(0, true), colors.disabledColor);
  EXPECT_FALSE(stage.rig.findText("✓"));
  EXPECT_EQ(rows(2, false), colors.disabledColor);
  EXPECT_FALSE(stage.rig.findText("✓"));
  EXPECT_EQ(rows(2, true), colors.enabledColor);
  stage.rig.tap(*stage.rig.findText("✓"));
  stage.rig.settle();
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(stage.rig.findText("✓"));  // its owner decides
  stage.show([&] { return NumTranslationsLine("Add: ", 30, true, colors); });
  EXPECT_EQ(stage.rig.findText("Add:  30")->get(TextColor), colors.enabledColor);
}

}  // namespace
