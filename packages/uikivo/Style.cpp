#include "packages/uikivo/Style.h"

#include <array>
#include <bit>
#include <string_view>

#include "base/Enumeration.h"
#include "base/Signal.h"
#include "engine/Local.h"
#include "packages/vuxel/Component.h"

namespace uikivo {

namespace {

// In the order of ThemeTable.
ENUMERATION(ThemeEntry, BackgroundDefault, BackgroundContrast, BackgroundMuted, BackgroundUIDefault,
            BackgroundUIContrast, BackgroundOnHover, BackgroundOnPress, UIDefault, UIMuted, UIEmphasis,
            ContextualPrimaryDefault, ContextualPrimaryOnHover, ContextualPrimaryContent, SystemPrimaryDefault,
            SystemPrimaryOnHover, SystemPrimaryContent, SecondaryDefault, SecondaryOnHover, SecondaryContent,
            IconDefault, IconEmphasis, IconOnHover, TextEmphasis, TextDefault, TextMuted, Divider, Overlay, DropShadow,
            NavigationBar, PlaceHolder, OnlineStatus, OfflineStatus, Success, Alert, Badge, BadgeContent);

struct StyleRootProps {
  Style style = {};
  vuxel::Children children = {};
  bool operator==(const StyleRootProps&) const = default;
};

struct NewerStyle {  // given by `update`, until the provider itself is given another
  std::optional<Style> style;
  bool operator==(const NewerStyle&) const = default;
};

class StyleRoot : public vuxel::Component<StyleRootProps, NewerStyle> {
  void init() override {
    listen(*_updated, [this](const Style& style) { setState(&NewerStyle::style, style); });
  }
  void willUpdate(const Props& next) override {
    if (next.style != props.style) setState([](NewerStyle& newer) { newer.style.reset(); });
  }
  vuxel::Element render() override {
    return vuxel::Provide(StyleSource(state.style.value_or(props.style), _update), props.children);
  }

  const std::shared_ptr<Signal<const Style&>> _updated = std::make_shared<Signal<const Style&>>();
  const Callback<void(const Style&)> _update = [updated = _updated](const Style& style) { updated->fire(style); };
};

}  // namespace

std::optional<std::string> problemOf(const Style& style) {
  if (!style.Font) return "Font is absent";
  if (!style.Theme) return "Theme is absent";
  if (!(style.Font->BaseSize > 0)) return "Font.BaseSize is not above 0";
  const FontTable& font = *style.Font;
  for (const auto& [name, look] :
       std::initializer_list<std::pair<std::string, const TextLook&>>{{"Title", font.Title},
                                                                      {"Header1", font.Header1},
                                                                      {"Header2", font.Header2},
                                                                      {"SubHeader1", font.SubHeader1},
                                                                      {"Body", font.Body},
                                                                      {"CaptionHeader", font.CaptionHeader},
                                                                      {"CaptionSubHeader", font.CaptionSubHeader},
                                                                      {"CaptionBody", font.CaptionBody},
                                                                      {"Footer", font.Footer}}) {
    if (!(look.RelativeSize > 0 && look.RelativeMinSize > 0)) return "Font." + name + " has a size that is not above 0";
  }
  const auto colors = std::bit_cast<std::array<Color, NAMES<ThemeEntry>.size()>>(*style.Theme);
  for (std::size_t i = 0; i < colors.size(); ++i) {
    if (!(colors[i].transparency >= 0 && colors[i].transparency <= 1)) {
      return "Theme." + std::string(NAMES<ThemeEntry>[i]) + " has a transparency outside 0 to 1";
    }
  }
  return std::nullopt;
}

vuxel::Element StyleProvider(Style style, vuxel::Children children) {
  return vuxel::make<StyleRoot>({.style = std::move(style), .children = std::move(children)});
}

const ThemeTable& theme() { return *vuxel::context<StyleSource>().current().Theme; }
const FontTable& font() { return *vuxel::context<StyleSource>().current().Font; }

namespace {

Attributes roundPicture(const char* image, const Color& color) {
  return {Image = image, SliceCenter = {8, 8, 9, 9}, ImageColor = color};
}

}  // namespace

Attributes buttonFill(const Color& color) { return roundPicture("UniApp/buttons/buttonFill", color); }
Attributes buttonStroke(const Color& color) { return roundPicture("UniApp/buttons/buttonStroke", color); }

Attributes textLook(const TextLook& look, const Color& color) {
  return {Font = look.Font, TextSize = font().BaseSize * look.RelativeSize, TextColor = color};
}
Attributes fittingLook(const TextLook& look, const Color& color) {
  return {textLook(look, color), FitText = true, MinTextSize = font().BaseSize * look.RelativeMinSize,
          MaxTextSize = font().BaseSize * look.RelativeSize, TextEllipsis = true};
}

void init(const Config& config) { engine::local<Config>() = config; }
const Config& config() { return engine::local<Config>(); }

}  // namespace uikivo
