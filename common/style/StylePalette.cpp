/*
 * Builds the two colour tables and the font table of the design system once, as shared constants,
 * and finds them by name. The lookups hand out the shared tables themselves, not fresh ones, and
 * StylePalette puts their results into the halves of its style. An unknown name is never an error:
 * it logs a warning and a default table comes back.
 */
#include "common/style/StylePalette.h"

#include <string>

#include "base/Text.h"
#include "common/style/Colors.h"
#include "packages/loggard/Logging.h"

using namespace Colors;

// A second number is a transparency, so {White, 0.9} is a faint white veil. The entries must stay
// in the order in which ThemeTable declares its fields, as designated initializers require.
const Shared<uikivo::ThemeTable> DarkTheme = share(uikivo::ThemeTable{
    .BackgroundDefault = {Slate},
    .BackgroundContrast = {Carbon},
    .BackgroundMuted = {Obsidian},
    .BackgroundUIDefault = {Flint},
    .BackgroundUIContrast = {Black, 0.3},
    .BackgroundOnHover = {White, 0.9},
    .BackgroundOnPress = {Black, 0.7},
    .UIDefault = {Graphite},
    .UIMuted = {Obsidian, 0.2},
    .UIEmphasis = {White, 0.7},
    .ContextualPrimaryDefault = {Green},
    .ContextualPrimaryOnHover = {Green},
    .ContextualPrimaryContent = {White},
    .SystemPrimaryDefault = {White},
    .SystemPrimaryOnHover = {White},
    .SystemPrimaryContent = {Flint},
    .SecondaryDefault = {White, 0.3},
    .SecondaryOnHover = {White},
    .SecondaryContent = {White, 0.3},
    .IconDefault = {White, 0.3},
    .IconEmphasis = {White},
    .IconOnHover = {White},
    .TextEmphasis = {White},
    .TextDefault = {Pumice},
    .TextMuted = {White, 0.3},
    .Divider = {White, 0.8},
    .Overlay = {Black, 0.5},
    .DropShadow = {Black},
    .NavigationBar = {Carbon},
    .PlaceHolder = {Flint, 0.5},
    .OnlineStatus = {Green},
    .OfflineStatus = {White, 0.3},
    .Success = {Green},
    .Alert = {Red},
    .Badge = {White},
    .BadgeContent = {Flint},
});

// Fills the same fields as the dark table; a role added to one needs its counterpart here, or it
// stays at the field's default in this theme.
const Shared<uikivo::ThemeTable> LightTheme = share(uikivo::ThemeTable{
    .BackgroundDefault = {Alabaster},
    .BackgroundContrast = {Ash},
    .BackgroundMuted = {Chalk},
    .BackgroundUIDefault = {White},
    .BackgroundUIContrast = {White, 0.1},
    .BackgroundOnHover = {White, 0.7},
    .BackgroundOnPress = {Black, 0.9},
    .UIDefault = {Pumice},
    .UIMuted = {Black, 0.9},
    .UIEmphasis = {Black, 0.7},
    .ContextualPrimaryDefault = {Green},
    .ContextualPrimaryOnHover = {Green},
    .ContextualPrimaryContent = {White},
    .SystemPrimaryDefault = {Flint},
    .SystemPrimaryOnHover = {Flint},
    .SystemPrimaryContent = {White},
    .SecondaryDefault = {Black, 0.5},
    .SecondaryOnHover = {White},
    .SecondaryContent = {Black, 0.5},
    .IconDefault = {Black, 0.4},
    .IconEmphasis = {Flint},
    .IconOnHover = {Flint},
    .TextEmphasis = {Flint},
    .TextDefault = {Smoke},
    .TextMuted = {Black, 0.4},
    .Divider = {Pumice},
    .Overlay = {Black, 0.7},
    .DropShadow = {Black},
    .NavigationBar = {White},
    .PlaceHolder = {Chalk, 0.3},
    .OnlineStatus = {Green},
    .OfflineStatus = {Black, 0.5},
    .Success = {Green},
    .Alert = {Red},
    .Badge = {Flint},
    .BadgeContent = {White},
});

namespace {

// Sizes are designed for a base of 16, which the screen shows a fifth larger.
constexpr double DESIGNED_SIZE = 16;
// Only the base size carries this factor: 16 * 1.2 = 19.2. Putting it into the single sizes as
// well would enlarge them twice.
constexpr double SCREEN_FACTOR = 1.2;

// Turns designed sizes into multiples of the base: the title's 32 and 24 become 2 and 1.5, which
// stand for 38.4 and 28.8 at a base of 19.2.
uikivo::TextLook look(FontWeight weight, double size, double minSize) {
  return {{"Gotham", weight}, size / DESIGNED_SIZE, minSize / DESIGNED_SIZE};
}

}  // namespace

const Shared<uikivo::FontTable> Gotham = share(uikivo::FontTable{
    .BaseSize = DESIGNED_SIZE * SCREEN_FACTOR,
    .Title = look(FontWeight::Black, 32, 24),
    .Header1 = look(FontWeight::Semibold, 20, 16),
    .Header2 = look(FontWeight::Semibold, 16, 12),
    .SubHeader1 = look(FontWeight::Semibold, 16, 12),
    .Body = look(FontWeight::Regular, 16, 12),
    .CaptionHeader = look(FontWeight::Semibold, 12, 9),
    .CaptionSubHeader = look(FontWeight::Semibold, 12, 9),
    .CaptionBody = look(FontWeight::Regular, 12, 9),
    .Footer = look(FontWeight::Semibold, 10, 8),
});

Shared<uikivo::ThemeTable> getThemeFromName(std::string_view themeName) {
  // Only the comparison uses the lowered copy; the warning quotes the name as it was given.
  const std::string name = lowered(themeName);
  if (name == "dark") return DarkTheme;
  // "light" passes here silently and shares the return below with the unknown names. "classic"
  // counts as unknown: it gives the light table and a warning.
  if (name != "light") Logging::warn("Unrecognized theme name: `" + std::string(themeName) + "`");
  return LightTheme;
}

// There is one font table, so the name decides only whether a warning is logged.
Shared<uikivo::FontTable> getFontFromName(std::string_view fontName) {
  if (lowered(fontName) != "gotham") Logging::warn("Unrecognized font name: `" + std::string(fontName) + "`");
  return Gotham;
}
