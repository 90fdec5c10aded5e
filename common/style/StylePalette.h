#pragma once

#include <string_view>

#include "packages/uikivo/Style.h"

extern const Shared<uikivo::ThemeTable> DarkTheme, LightTheme;
extern const Shared<uikivo::FontTable> Gotham;

// By name, in any case: "dark", "light"; "gotham". Another name gives the light theme, or Gotham, and a warning.
Shared<uikivo::ThemeTable> getThemeFromName(std::string_view themeName);
Shared<uikivo::FontTable> getFontFromName(std::string_view fontName);

// Changes one half of a style and keeps the other.
class StylePalette {
 public:
  explicit StylePalette(uikivo::Style style = {}) : _style(std::move(style)) {}
  void updateTheme(std::string_view themeName) { _style.Theme = getThemeFromName(themeName); }
  void updateFont(std::string_view fontName) { _style.Font = getFontFromName(fontName); }
  const uikivo::Style& currentStyle() const { return _style; }

 private:
  uikivo::Style _style;
};
