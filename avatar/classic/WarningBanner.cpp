#include "avatar/classic/WarningBanner.h"

#include <algorithm>

#include "avatar/pages/warnings.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void WarningBanner::mapState(const kelta::State& store, Props& props) {
  if (const char* const warning = warningOf(store)) props.warning = warning;
}

void WarningBanner::didUpdate(const Props& previous, const NoState&) {
  if (props.warning != previous.warning) follow();
}

void WarningBanner::follow() {
  if (!props.warning.empty()) _way.reset(0);
  _way.setGoal(props.warning.empty() ? 0 : 1);
}

Element WarningBanner::render() {
  constexpr double HEIGHT = 44, ICON = 32;
  if (!props.warning.empty()) _shown = props.warning;
  const Element icon = ImageLabel({Size = ICON, Position = {HEIGHT / 2, HALF}, AnchorPoint = {0.5, 0.5},
                                   Image = "kvrasset://textures/ui/ErrorIcon.png",
                                   Rotation = _unrolled.map([](double now) { return -360 * now; })});
  const Element words =
      TextLabel({fittingLook(font().Body, theme().TextEmphasis), MinTextSize = 10, MaxTextSize = 18,
                 Text = _shown.empty() ? "" : text(_shown), TextWrap = true, TextXAlignment = Align::Start,
                 Position = {HEIGHT, 0}, Size = {WHOLE - (HEIGHT + 8), WHOLE},
                 TextTransparency = _unrolled.map([](double now) { return std::clamp(2 - 2 * now, 0.0, 1.0); })});
  return ImageLabel({buttonFill(theme().BackgroundDefault), ClipsDescendants = true,
                     Size = _unrolled.map([](double now) { return Length2(now * WHOLE + (1 - now) * HEIGHT, HEIGHT); }),
                     Visible = _unrolled.map([](double now) { return now > 0.01; })},
                    {{"Icon", icon}, {"Words", words}});
}

}  // namespace avatar
