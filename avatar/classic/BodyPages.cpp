#include "avatar/classic/BodyPages.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "avatar/classic/Slider.h"
#include "avatar/classic/look.h"
#include "avatar/frame/AvatarTypeSwitch.h"
#include "avatar/pages/reports.h"
#include "avatar/wardrobe/actions.h"
#include "common/account/slices.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/scene/Palette.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double PAGE_MARGIN = 12;

// Row by row, five in each.
constexpr std::array SKIN_COLORS = {"Dark taupe",
                                    "Brown",
                                    "Linen",
                                    "Nougat",
                                    "Light orange",
                                    "Dirt brown",
                                    "Reddish brown",
                                    "Cork",
                                    "Burlap",
                                    "Brick yellow",
                                    "Sand red",
                                    "Dusty Rose",
                                    "Medium red",
                                    "Pastel orange",
                                    "Carnation pink",
                                    "Sand blue",
                                    "Steel blue",
                                    "Pastel Blue",
                                    "Pastel violet",
                                    "Lilac",
                                    "Bright bluish green",
                                    "Shamrock",
                                    "Moss",
                                    "Medium green",
                                    "Br. yellowish orange",
                                    "Bright yellow",
                                    "Daisy orange",
                                    "Dark stone grey",
                                    "Mid grey",
                                    "Institutional white"};

void read(const kelta::State& store, BodyPageProps& props) {
  props.avatar = store[slices::Avatar];
  props.rules = store[slices::AvatarRules];
}

Element scrolling(Children children, const Attributes& attributes) {
  return ScrollingFrame({Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0,
                         Padding = PAGE_MARGIN * unit(), attributes},
                        std::move(children));
}

}  // namespace

void BodyColorsPage::mapState(const kelta::State& store, Props& props) { read(store, props); }
void ScalesPage::mapState(const kelta::State& store, Props& props) {
  read(store, props);
  props.hasTypeSwitch =
      flags::AvatarEditorNewCatalogEnabled(store[slices::LocalUserId]) && !engine::current().host().device.isTenFoot();
}

void BodyColorsPage::choose(const BodyColors& colors) const {
  if (*props.avatar->colors == colors) return;
  reports::setBodyColors(service<kelta::Store>().state(), service<Analytics>().EventStream, colors);
  dispatch(actions::SetBodyColors{colors});
}

Element BodyColorsPage::render() {
  if (!props.avatar) return nothing;
  const double gap = PAGE_MARGIN * unit(), largest = 9 * gap;  // of larger ones the last row is out of sight
  const int count = static_cast<int>(std::size(SKIN_COLORS));
  const auto sideOf = [&](int inARow) { return (props.width - (inARow + 1) * gap) / inARow; };
  int inARow = 5;
  while (inARow < count && (sideOf(inARow) > largest || count % inARow > 0)) ++inARow;
  const double side = props.width > 0 ? sideOf(inARow) : 44 * unit();
  const Element edge =  // else white is lost on a light page
      ImageLabel({Size = WHOLE, Image = "AE/Graphic/body-color-circle-divider", ImageColor = theme().Divider});
  Children swatches;
  for (const char* const name : SKIN_COLORS) {
    const int number = static_cast<int>(engine::paletteNumber(name).value());
    const BodyColors colors = {number, number, number, number, number, number};
    const bool isChosen = *props.avatar->colors == colors;
    const Element ring = ImageLabel({Size = 1.2 * WHOLE, At = HALF, Image = "AE/Graphic/gr-phone-color-selector",
                                     ImageColor = theme().TextEmphasis},
                                    {{"Check", wornMark({At = HALF})}});
    swatches.push_back(
        {name, ImageButton({PressTint = false, selectable(Mark::Color), Activated = [this, colors] { choose(colors); }},
                           {{"Color", ImageLabel({Size = WHOLE, Image = "AE/Graphic/gr-phone-color-block",
                                                  ImageColor = engine::paletteColor(number)})},
                            {"Edge", edge},
                            {"Chosen", isChosen ? ring : nothing}})});
  }
  return scrolling(std::move(swatches), {Layout = Arrange::Grid, CellSize = side, CellGap = gap, CellsPerLine = inARow,
                                         HorizontalAlignment = Align::Center});
}

void ScalesPage::change(double Scales::*scale, const ScaleRule& rule, double share) const {
  const double steps = std::round(share * (rule.max - rule.min) / rule.increment);
  Scales scales = *props.avatar->scales;
  scales.*scale = rule.limited(rule.min + steps * rule.increment);
  if (scale == &Scales::width) scales.depth = 0.5 * scales.width + 0.5;  // half as much as it is narrower
  if (scales == *props.avatar->scales) return;
  reports::setScales(service<kelta::Store>().state(), service<Analytics>().EventStream, scales, *props.avatar->scales);
  dispatch(actions::SetAvatarScales{scales});
}

Element ScalesPage::renderScale(const char* label, double Scales::*scale, const ScaleRule& rule, double usual) {
  const double now = (*props.avatar->scales).*scale, room = rule.max - rule.min;
  Callback<void(double)> slide;
  if (*props.avatar->type == RigType::R15) slide = [this, scale, rule](double value) { change(scale, rule, value); };
  const auto percent = std::to_string(std::lround(100 * now)) + "%";
  return Column(
      {Gap = 0},
      {{"Words", Frame({Size = {WHOLE, 24 * unit()}},
                       {{"Label", TextLabel({textLook(font().Header2, theme().TextEmphasis), Text = text(label),
                                             Size = WHOLE, TextXAlignment = Align::Start})},
                        {"Now", TextLabel({textLook(font().Body, theme().TextDefault), Text = percent, Size = WHOLE,
                                           TextXAlignment = Align::End})}})},
       {"Slider", make<Slider>({.value = rule.shareOf(now),
                                .step = room > 0 ? rule.increment / room : 0,
                                .usual = room > 0 ? std::optional(rule.shareOf(usual)) : std::nullopt,
                                .onChanged = std::move(slide),
                                .onHeld = [this](bool isHeld) { setState(&ScalesPageState::isSliding, isHeld); }})}});
}

Element ScalesPage::renderType() const {
  return Frame({Size = {WHOLE, 44}},
               {{"Label", TextLabel({textLook(font().Header2, theme().TextEmphasis), Size = WHOLE,
                                     Text = text("Feature.Avatar.Label.R6R15"), TextXAlignment = Align::Start})},
                {"Switch", Frame({Size = WHOLE, Layout = Arrange::List, HorizontalAlignment = Align::End},
                                 {{"Knob", make<AvatarTypeSwitch>({})}})}});
}

Element ScalesPage::render() {
  if (!props.avatar || !props.rules) return nothing;
  const AvatarRules& rules = *props.rules;
  return scrolling(
      {{"Height", renderScale("Feature.Avatar.Label.Height", &Scales::height, rules.height, 1)},
       {"Width", renderScale("Feature.Avatar.Label.Width", &Scales::width, rules.width, 1)},
       {"Head", renderScale("Feature.Avatar.Label.Head", &Scales::head, rules.head, 1)},
       {"BodyType", renderScale("Feature.Avatar.Label.BodyType", &Scales::bodyType, rules.bodyType, 0)},
       {"Proportions", renderScale("Feature.Avatar.Label.Proportions", &Scales::proportion, rules.proportion, 0)},
       {"Type", props.hasTypeSwitch ? renderType() : nothing}},
      {Layout = Arrange::List, Gap = 4, ScrollingEnabled = !state.isSliding});
}

}  // namespace avatar
