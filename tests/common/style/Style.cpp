#include <gtest/gtest.h>

#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/style/Colors.h"
#include "common/style/StylePalette.h"
#include "common/style/UIKivoUniversalAppConfig.h"
#include "engine/Rig.h"
#include "packages/loggard/Logging.h"
#include "packages/vuxel/Component.h"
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
  EXPECT_EQ(label.get(TextColor), Color(Colors::White, 0.3));
  tree.update(styled("light"));
  rig.step();
  EXPECT_EQ(label.get(TextColor), Color(Colors::Black, 0.4));
}

struct NameOfTheme : vuxel::Component<vuxel::NoState> {
  vuxel::Element render() override { return vuxel::TextLabel({Text = appTheme().Name}); }
};

TEST(AppTheme, IsLightWhereTheStyleIs) {
  Rig rig;
  const Tree tree(InTheme("Classic", vuxel::make<NameOfTheme>({})), rig.engine().root().ref(), "Tree");
  EXPECT_EQ(rig.find("Theme").get(Text), "light");
}

TEST(UIKivoUniversalAppConfig, FollowsItsSettings) {
  Rig rig({.settings = {{"UniAppUseUIKivoToasts2", "true"}}});
  EXPECT_EQ(UIKivoUniversalAppConfig(), (uikivo::Config{true, false}));
}

}  // namespace
