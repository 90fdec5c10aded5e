#include "common/style/AppStyleProvider.h"

#include "common/style/StylePalette.h"

vuxel::Element AppStyleProvider(const AppStyle& style, vuxel::Children children) {
  return uikivo::StyleProvider({getFontFromName(style.fontName), getThemeFromName(style.themeName)},
                               std::move(children));
}
