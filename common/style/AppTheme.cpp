#include "common/style/AppTheme.h"
#include "common/style/AppStyleProvider.h"

#include "base/Text.h"
#include "common/style/Colors.h"
#include "common/style/Themes.h"

namespace {

constexpr Color DEEP_GREEN = rgb(0, 136, 86);  // white text reads well on it

struct Palette {
  std::string name;
  Color page, panel, pressedPanel, divider;
  Color strong, text;           // of texts
  Color ink, quietInk, accent;  // of icons and what is drawn with them
  double disabled, waiting;     // how much of a button shows through
};

AppTheme makeTheme(const Palette& palette) {
  const bool isDark = palette.name == Constants::Themes::Dark;
  const FontFace regular = {"Gotham", FontWeight::Regular}, bold = {"Gotham", FontWeight::Semibold};
  const Color green = DEEP_GREEN, white = Colors::White, black;
  const Color none(black, 1);
  const Color border(palette.ink, isDark ? 0.3 : 0.5), faint(palette.ink, isDark ? 0.7 : 0.8);
  const Color pressed(black, isDark ? 0.7 : 0.9);

  AppTheme theme;
  theme.Name = palette.name;
  theme.Background = palette.page;
  theme.AlertWindow = {.Background = palette.panel,
                       .Divider = palette.divider,
                       .Title = {palette.strong, bold},
                       .Message = {palette.text, regular},
                       .ButtonFont = bold};
  theme.TelviButton = {.Background = Colors::Flint, .Text = {white, bold}};
  theme.ChatTopBar = {.Background = palette.panel, .Title = palette.strong, .Subtitle = palette.text};

  theme.ContextPrimaryButton = {.Color = green,
                                .OnPress = {green, isDark ? 0.2 : 0.15},
                                .Disabled = {green, palette.disabled},
                                .Text = white,
                                .Border = none};
  theme.SecondaryButton = {.Color = palette.panel,
                           .OnPress = palette.pressedPanel,
                           .Disabled = {isDark ? palette.panel : palette.pressedPanel, palette.disabled},
                           .Text = palette.strong,
                           .Border = palette.text};
  theme.SystemPrimaryButton = {.Color = palette.strong,
                               .OnPress = isDark ? Colors::Pumice : black,
                               .Disabled = {palette.strong, palette.disabled},
                               .Text = isDark ? Colors::Flint : white,
                               .Border = none};
  theme.LoadingTransparency = palette.waiting;
  theme.IconButton = {
      .Border = {.Off = border, .On = border, .OnPress = border, .Disabled = faint, .Loading = faint},
      .Fill = {.Off = none, .On = none, .OnPress = pressed, .Disabled = none, .Loading = {palette.ink, 0.9}},
      .Icon = {.Off = palette.quietInk,
               .On = palette.accent,
               .OnPress = palette.accent,
               .Disabled = faint,
               .Loading = faint}};

  theme.ContextualMenu = {.Background = palette.panel,
                          .Divider = palette.divider,
                          .Title = {palette.text, regular},
                          .Icon = palette.quietInk,
                          .OnIcon = palette.accent,
                          .OnPress = pressed,
                          .Content = palette.text};
  theme.GameCard = {.Background = palette.panel, .Title = {palette.strong, bold}};
  theme.GameMediaAccordion = {.Item = isDark ? palette.panel : palette.pressedPanel,
                              .VideoIcon = white,
                              .Loading = {{palette.ink, 0.9}, 0.05},
                              .Loaded = {{palette.ink, isDark ? 0.6 : 0.75}, isDark ? 0.2 : 0.1}};
  theme.IconCards = theme.BodyText = {palette.text, regular};
  theme.ScrollBar = {palette.ink, 0.7};
  theme.ShimmerPanel = isDark ? palette.panel : palette.pressedPanel;
  theme.ShimmerAnimation = {.Image = "kvrasset://textures/ui/UniApp/graphic/shimmer.png",
                            .Transparency = isDark ? 0.65 : 0.4};
  theme.Widget = {
      .Background = palette.panel, .Header = {palette.strong, bold}, .ContentText = {palette.text, regular}};
  return theme;
}

}  // namespace

const AppTheme& DeprecatedDarkTheme() {
  static const AppTheme THEME = makeTheme({.name = std::string(Constants::Themes::Dark),
                                           .page = Colors::Slate,
                                           .panel = Colors::Flint,
                                           .pressedPanel = Colors::Slate,
                                           .divider = Colors::Graphite,
                                           .strong = Colors::White,
                                           .text = Colors::Pumice,
                                           .ink = Colors::White,
                                           .quietInk = {Colors::White, 0.3},
                                           .accent = Colors::Green,
                                           .disabled = 0.5,
                                           .waiting = 0.5});
  return THEME;
}

const AppTheme& DeprecatedLightTheme() {
  static const AppTheme THEME = makeTheme({.name = std::string(Constants::Themes::Light),
                                           .page = Colors::Alabaster,
                                           .panel = Colors::White,
                                           .pressedPanel = Colors::Chalk,
                                           .divider = Colors::Pumice,
                                           .strong = Colors::Flint,
                                           .text = Colors::Smoke,
                                           .ink = {},
                                           .quietInk = {Color(), 0.4},
                                           .accent = DEEP_GREEN,
                                           .disabled = 0.4,
                                           .waiting = 0.4});
  return THEME;
}

vuxel::Element ThemeProvider(std::string_view themeName, vuxel::Children children) {
  const bool isDark = lowered(themeName) == Constants::Themes::Dark;
  return vuxel::Provide(isDark ? &DeprecatedDarkTheme() : &DeprecatedLightTheme(), std::move(children));
}

vuxel::Element InTheme(const std::string& themeName, vuxel::Element content) {
  return AppStyleProvider({.themeName = themeName},
                          {{"Theme", ThemeProvider(themeName, {{"Theme", std::move(content)}})}});
}

const AppTheme& appTheme() { return *vuxel::context<const AppTheme*>(); }
