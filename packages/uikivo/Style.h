#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "base/Shared.h"
#include "packages/vuxel/Element.h"

namespace uikivo {

struct ThemeTable {
  Color BackgroundDefault, BackgroundContrast, BackgroundMuted, BackgroundUIDefault, BackgroundUIContrast,
      BackgroundOnHover, BackgroundOnPress, UIDefault, UIMuted, UIEmphasis, ContextualPrimaryDefault,
      ContextualPrimaryOnHover, ContextualPrimaryContent, SystemPrimaryDefault, SystemPrimaryOnHover,
      SystemPrimaryContent, SecondaryDefault, SecondaryOnHover, SecondaryContent, IconDefault, IconEmphasis,
      IconOnHover, TextEmphasis, TextDefault, TextMuted, Divider, Overlay, DropShadow, NavigationBar, PlaceHolder,
      OnlineStatus, OfflineStatus, Success, Alert, Badge, BadgeContent;
  bool operator==(const ThemeTable&) const = default;
};

struct TextLook {
  FontFace Font = {};
  double RelativeSize = 1, RelativeMinSize = 1;
  bool operator==(const TextLook&) const = default;
};

struct FontTable {
  double BaseSize = 0;
  TextLook Title, Header1, Header2, SubHeader1, Body, CaptionHeader, CaptionSubHeader, CaptionBody, Footer;
  bool operator==(const FontTable&) const = default;
};

struct Style {
  Shared<FontTable> Font;
  Shared<ThemeTable> Theme;
  bool operator==(const Style&) const = default;
};

// Names an absent font or theme, a size that is not above 0, a transparency outside 0 to 1. Nothing: valid.
std::optional<std::string> problemOf(const Style& style);

vuxel::Element StyleProvider(Style style, vuxel::Children children);

// context<StyleSource>() below a StyleProvider.
class StyleSource {
 public:
  StyleSource(Style style, Callback<void(const Style&)> onUpdate)
      : _style(std::move(style)), _onUpdate(std::move(onUpdate)) {}
  const Style& current() const { return _style; }
  void update(const Style& style) const { _onUpdate(style); }  // its readers render again
  bool operator==(const StyleSource&) const = default;

 private:
  Style _style;
  Callback<void(const Style&)> _onUpdate;
};

// While rendering.
const ThemeTable& theme();
const FontTable& font();
Attributes buttonFill(const Color& color);                         // of an image: a box with round corners
Attributes buttonStroke(const Color& color);                       // the line round it
Attributes textLook(const TextLook& look, const Color& color);     // font, text size, colour
Attributes fittingLook(const TextLook& look, const Color& color);  // smaller where the text is too long for its box

struct Config {
  bool fixToastResizeConfig = false, expandableTextAutomaticResizeConfig = false;
  bool operator==(const Config&) const = default;
};
void init(const Config& config);  // once a program, before its first render
const Config& config();

}  // namespace uikivo
