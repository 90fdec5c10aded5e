#include "avatar/classic/BodyPages.h"

#include <algorithm>
#include <cmath>

#include "avatar/classic/Slider.h"
#include "avatar/pages/reports.h"
#include "avatar/wardrobe/actions.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double MARGIN = 16;

void read(const kelta::State& store, BodyPageProps& props) {
  props.avatar = store[slices::Avatar];
  props.rules = store[slices::AvatarRules];
}

Element scrolling(Children children, const Attributes& attributes) {
  return ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Padding = MARGIN, attributes},
      std::move(children));
}

}  // namespace

void BodyColorsPage::mapState(const kelta::State& store, Props& props) { read(store, props); }
void ScalesPage::mapState(const kelta::State& store, Props& props) { read(store, props); }

void BodyColorsPage::choose(int number) const {
  const BodyColors colors = {number, number, number, number, number, number};
  reports::setBodyColors(service<kelta::Store>().state(), service<Analytics>().EventStream, colors);
  dispatch(actions::SetBodyColors{colors});
}

Element BodyColorsPage::render() {
  constexpr double SWATCH = 48, GAP = 10;
  if (!props.avatar || !props.rules) return nothing;
  Children swatches;
  for (const AvatarRules::PaletteColor& color : props.rules->palette) {
    const bool isChosen = props.avatar->colors->head == color.number;
    const Element ring = ImageLabel(
        {Size = SWATCH, At = HALF, Image = "AE/Graphic/gr-phone-color-selector", ImageColor = theme().TextEmphasis});
    swatches.push_back(
        {std::to_string(color.number),
         ImageButton({PressTint = false, Activated = [this, number = color.number] { choose(number); }},
                     {{"Color", ImageLabel({Size = isChosen ? SWATCH - 12 : SWATCH - 4, At = HALF,
                                            Image = "AE/Graphic/gr-phone-color-block", ImageColor = color.color})},
                      {"Chosen", isChosen ? ring : nothing}})});
  }
  return scrolling(std::move(swatches),
                   {Layout = Arrange::Grid, CellSize = SWATCH, CellGap = GAP, HorizontalAlignment = Align::Center});
}

void ScalesPage::change(double Scales::*scale, const ScaleRule& rule, double share) const {
  const double steps = std::round(share * (rule.max - rule.min) / rule.increment);
  Scales scales = *props.avatar->scales;
  scales.*scale = std::min(rule.min + steps * rule.increment, rule.max);
  if (scale == &Scales::width) scales.depth = 0.5 * scales.width + 0.5;  // half as much as it is narrower
  if (scales == *props.avatar->scales) return;
  reports::setScales(service<kelta::Store>().state(), service<Analytics>().EventStream, scales, *props.avatar->scales);
  dispatch(actions::SetAvatarScales{scales});
}

Element ScalesPage::renderScale(const char* label, double Scales::*scale, const ScaleRule& rule) {
  const double now = (*props.avatar->scales).*scale, room = rule.max - rule.min;
  const double share = room > 0 ? std::clamp((now - rule.min) / room, 0.0, 1.0) : 0;
  Callback<void(double)> slide;
  if (props.avatar->type == RigType::R15) slide = [this, scale, rule](double value) { change(scale, rule, value); };
  const auto percent = std::to_string(std::lround(100 * now)) + "%";
  return Column(
      {Gap = 0},
      {{"Words", Frame({Size = {WHOLE, 24}},
                       {{"Label", TextLabel({textLook(font().Header2, theme().TextEmphasis), Text = text(label),
                                             Size = WHOLE, TextXAlignment = Align::Start})},
                        {"Now", TextLabel({textLook(font().Body, theme().TextDefault), Text = percent, Size = WHOLE,
                                           TextXAlignment = Align::End})}})},
       {"Slider", make<Slider>({.value = share, .onChanged = std::move(slide), .onHeld = [this](bool isHeld) {
                                  setState(&ScalesPageState::isSliding, isHeld);
                                }})}});
}

Element ScalesPage::render() {
  if (!props.avatar || !props.rules) return nothing;
  const AvatarRules& rules = *props.rules;
  return scrolling(
      {{"Height", renderScale("Feature.Avatar.Label.Height", &Scales::height, rules.height)},
       {"Width", renderScale("Feature.Avatar.Label.Width", &Scales::width, rules.width)},
       {"Head", renderScale("Feature.Avatar.Label.HeadSize", &Scales::head, rules.head)},
       {"BodyType", renderScale("Feature.Avatar.Label.BodyType", &Scales::bodyType, rules.bodyType)},
       {"Proportions", renderScale("Feature.Avatar.Label.Proportions", &Scales::proportion, rules.proportion)}},
      {Layout = Arrange::List, Gap = 4, ScrollingEnabled = !state.isSliding});
}

}  // namespace avatar
