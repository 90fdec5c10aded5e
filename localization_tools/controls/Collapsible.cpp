#include "localization_tools/controls/Collapsible.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element Collapsible::render() {
  constexpr double HEIGHT = 24;
  const Element arrow = Picture(
      state.open ? "kvrasset://textures/collapsibleArrowDown.png" : "kvrasset://textures/collapsibleArrowRight.png",
      {16, 16}, Length2(0.5, 0, 0.5, 0), {ImageColor = theme().BrightText});
  const Element bar = vuxel::TextButton(
      {
          Size = Length2(1, 0, 0, HEIGHT),
          bare(),
          Layout = Arrange::List,
          FillDirection = Axis::X,
          Gap = pixels(5),
          Activated = [this] { setState([](CollapsibleState& next) { next.open = !next.open; }); },
      },
      {{"Arrow", vuxel::Frame({Size = pixels(HEIGHT, HEIGHT), bare()}, {{"Image", arrow}})},
       {"Title", Label(props.Title, {Size = Length2(1, -HEIGHT, 0, HEIGHT)})}});
  Children parts = {{"Bar", bar}, {"Content", state.open ? props.RenderContent() : vuxel::nothing}};
  return props.GrowsWithContent ? FitToContent(0, {}, std::move(parts))
                                : Column(5, {Size = Length2(1, 0, 0, HEIGHT)}, std::move(parts));
}

}  // namespace localization_tools
