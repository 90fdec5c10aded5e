#include "avatar/editor/BodyColorsView.h"

#include "avatar/pages/reports.h"
#include "avatar/wardrobe/actions.h"
#include "common/analytics/Analytics.h"
#include "common/style/AppStyleProvider.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"
#include "widgets/pictures/Shimmer.h"

namespace avatar {

using namespace vuxel;

namespace {

bool isAllOf(const BodyColors& colors, int number) {
  return colors == BodyColors{number, number, number, number, number, number};
}

}  // namespace

void BodyColorsView::mapState(const kelta::State& store, Props& props) {
  props.avatar = store[slices::Avatar];
  props.rules = store[slices::AvatarRules];
}

void BodyColorsView::choose(int number) const {
  kelta::Store& store = service<kelta::Store>();
  const Shared<Avatar> avatar = store.state()[slices::Avatar];
  if (!avatar || isAllOf(*avatar->colors, number)) return;
  const BodyColors colors = {number, number, number, number, number, number};
  store.dispatch(actions::SetBodyColors{colors});
  reports::setBodyColors(store.state(), service<Analytics>().EventStream, colors);
}

Element BodyColorsView::renderSwatch(const AvatarRules::PaletteColor& color) {
  constexpr double CHECK = 30;
  const auto circle = [](const char* image, Length size, const Color& tint) {
    return ImageLabel({Size = size, At = HALF, Image = image, ImageColor = tint});
  };
  const bool isWorn = props.avatar && isAllOf(*props.avatar->colors, color.number);
  return ImageButton(
      {Size = WHOLE, PressTint = false, Activated = [this, number = color.number] { choose(number); }},
      {{"Color", circle("AE/Graphic/body-color-circle", WHOLE, color.color)},
       {"Worn", isWorn ? circle("AE/Graphic/body-color-circle", 0.8 * WHOLE, theme().Overlay) : nothing},
       {"Check", isWorn ? circle("UniApp/icons/actions_selectOn", CHECK, theme().ContextualPrimaryContent) : nothing},
       {"Ring", circle("AE/Graphic/body-color-circle-divider", WHOLE, theme().Divider)}});
}

Element BodyColorsView::render() {
  constexpr double MARGIN = 12, GAP = 10;
  constexpr std::size_t EXPECTED = 30;
  const double side = uikivo::makeCustomMetricsGetter(4, 60)(props.width - 2 * MARGIN, GAP).itemWidth;
  const std::vector<AvatarRules::PaletteColor>& palette = props.rules->palette;
  const auto swatch = [this](std::size_t index) -> Child {
    if (index >= props.rules->palette.size()) return {"", widgets::ShimmerPanel({Size = WHOLE})};
    const AvatarRules::PaletteColor& color = props.rules->palette[index];
    return {std::to_string(color.number), renderSwatch(color)};
  };
  return ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Padding = MARGIN},
      {{"Colors", make<widgets::GridView>({.count = palette.empty() ? EXPECTED : palette.size(),
                                           .renderItem = swatch,
                                           .itemSize = {side, side},
                                           .gap = {GAP, GAP},
                                           .attributes = {HorizontalAlignment = Align::Start}})}});
}

}  // namespace avatar
