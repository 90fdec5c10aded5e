#include <gtest/gtest.h>

#include "common/style/AppStyleProvider.h"
#include "common/style/Colors.h"
#include "common/style/LoadingBar.h"
#include "common/style/StylePalette.h"
#include "common/style/UIKivoUniversalAppConfig.h"
#include "engine/Rig.h"
#include "packages/loggard/Logging.h"
#include "packages/vuxel/Tree.h"

namespace {

using vuxel::Tree;

TEST(StylePalette, FindsThemesAndFontsByNameInAnyCase) {
  StylePalette palette;
  EXPECT_TRUE(uikivo::problemOf(palette.currentStyle()));
  const auto warnings = Logging::capture([&] {
                          palette.updateTheme("DARK");
                          palette.updateFont("Gotham");
                          EXPECT_EQ(palette.currentStyle(), (uikivo::Style{Gotham, DarkTheme}));
                          EXPECT_EQ(uikivo::problemOf(palette.currentStyle()), std::nullopt);
                          palette.updateTheme("classic");
                          palette.updateFont("sourceSans");
                        }).warnings;
  EXPECT_EQ(palette.currentStyle(), (uikivo::Style{Gotham, LightTheme}));
  EXPECT_EQ(uikivo::problemOf(palette.currentStyle()), std::nullopt);
  EXPECT_EQ(warnings,
            (std::vector<std::string>{"Unrecognized theme name: `classic`", "Unrecognized font name: `sourceSans`"}));
}

class Sample : public vuxel::Component<vuxel::NoState> {
 public:
  vuxel::Element render() override {
    return vuxel::TextLabel({textLook(font().Header1, theme().TextMuted), Text = "Sample"});
  }
};

TEST(AppStyleProvider, GivesTheNamedStyleToAllBelow) {
  Rig rig;
  const auto styled = [](const char* name) {
    return AppStyleProvider({.themeName = name}, {{"Sample", vuxel::make<Sample>({})}});
  };
  Tree tree(styled("dark"), rig.engine().root().ref(), "Tree");
  const Object& label = rig.find("Sample");
  EXPECT_DOUBLE_EQ(label.get(TextSize), 24);
  EXPECT_EQ(label.get(Font), (FontFace{"Gotham", FontWeight::Semibold}));
  EXPECT_EQ(label.get(TextColor), Colors::White);
  tree.update(styled("light"));
  rig.step();
  EXPECT_EQ(label.get(TextColor), Colors::Black);
  EXPECT_DOUBLE_EQ(label.get(TextTransparency), 0.4);
}

TEST(LoadingBar, SwingsAboutTheMiddleUntilItIsGone) {
  Rig rig;
  const auto layer = create(Kind::ScreenLayer);
  layer->setParent(&rig.engine().root());
  const auto idle = rig.engine().renderStep.size();
  {
    const Tree tree(vuxel::make<LoadingBar>({.ZIndex = 3}), layer, "Bar");
    const auto place = [&] {
      const Object& bar = rig.find("Bar");
      const Vector2 size = bar.get(SizeOnScreen);
      return Vector2{bar.get(PositionOnScreen).x + size.x / 2 - 375 / 2.0, size.x};
    };
    const auto expect = [&](double offset, double width) {
      EXPECT_NEAR(place().x, offset, 0.51);
      EXPECT_NEAR(place().y, width, 0.51);
    };
    expect(40, 4);
    rig.step(1.25 / 4);
    expect(0, 19);
    rig.step(1.25 / 4);
    expect(-40, 4);
  }
  EXPECT_EQ(rig.engine().renderStep.size(), idle);
}

TEST(UIKivoUniversalAppConfig, FollowsItsSettings) {
  Rig rig({.settings = {{"UniAppUseUIKivoToasts2", "true"}}});
  EXPECT_EQ(UIKivoUniversalAppConfig(), (uikivo::Config{true, false}));
}

}  // namespace
