#include "widgets/frames/AccordionViewAnimated.h"

#include <algorithm>
#include <string>

#include "widgets/buttons/GenericIconButton.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double ITEM_GAP = 10;     // between the items of the column; an edge in the pile is as high
constexpr double SHRINK_STEP = 20;  // each edge is as much narrower than the one above it
constexpr std::size_t MAX_ITEMS_IN_COMPACT_VIEW = 3;

Binding<double> between(const Binding<double>& way, double closed, double open) {
  return way.map([=](double share) { return closed + share * (open - closed); });
}

}  // namespace

Element AccordionViewAnimated::renderItem(std::size_t index, const Binding<double>& way) const {
  const bool isFirst = index == 0, isExpanded = state.isExpanded;
  const double depth = static_cast<double>(index), height = props.itemHeight;
  const double closedHeight = isFirst ? height : index < MAX_ITEMS_IN_COMPACT_VIEW ? ITEM_GAP : 0;
  const auto size = way.map([=](double share) {
    return Length2(WHOLE - (1 - share) * depth * SHRINK_STEP, closedHeight + share * (height - closedHeight));
  });
  const Element item = props.renderItem({.index = index,
                                         .isShown = isFirst || isExpanded,
                                         .allowInput = isExpanded || props.count == 1,
                                         .transparency = between(way, isFirst ? 0 : 1, 0)});
  const Color& edge = props.strips.Color;
  const double transparency = std::min(edge.transparency + (depth - 1) * props.strips.TransparencyStep, 1.0);
  return Frame({Size = size, ClipsDescendants = true},
               {{"Item", Frame({Size = {WHOLE, height}}, {{"Content", item}})},
                {"Edge", isFirst ? nothing
                                 : Frame({Size = WHOLE, BackgroundColor = Color(edge, 0),
                                          BackgroundTransparency = between(way, transparency, 1)})}});
}

Element AccordionViewAnimated::render() {
  constexpr double BUTTON = 44, RISE = 10, PRESSED_SCALE = 0.9;
  const Binding<double>& way = _way.to(state.isExpanded ? 1 : 0);
  const bool canExpand = props.count > 1;
  const auto expand = [this] { setState(&AccordionViewAnimatedState::isExpanded, true); };

  const Element button = make<GenericIconButton>({.iconImage = "UniApp/icons/GameDetails/collapse",
                                                  .withNewThemeProvider = props.withNewThemeProvider,
                                                  .onActivated = _collapse});
  const auto place = way.map([](double share) { return Length2(0, (1 - share) * RISE); });
  const auto room = way.map([](double share) { return Length2(BUTTON, share * (BUTTON + 1)); });
  Children column = {
      {"Collapse", canExpand ? Frame({Size = room, ClipsDescendants = true},
                                     {{"Place", Frame({Size = BUTTON, Position = place}, {{"Button", button}})}})
                             : nothing}};
  for (std::size_t i = 0; i < props.count; ++i) column.push_back({std::to_string(i + 1), renderItem(i, way)});

  const auto gap = way.map([](double share) { return Length(share * ITEM_GAP); });
  const Element pile = Frame({Size = {WHOLE, 0}, FitContent = Axis::Y, AnchorPoint = {0.5, 0.5},
                              Scale = _scale.to(_pointer.isPressed() ? PRESSED_SCALE : 1)},
                             {{"Column", Column({HorizontalAlignment = Align::Center, Gap = gap}, std::move(column))}});
  return Frame(
      {Size = {props.itemWidth, 0}, FitContent = Axis::Y, props.attributes},
      {{"Shown", Column({}, {{"Pile", pile}})},  // the button doesn't shrink away from the finger with it
       {"Expand", canExpand && !state.isExpanded ? ImageButton({Size = WHOLE, _pointer.follow(), Activated = expand})
                                                 : nothing}});
}

}  // namespace widgets
