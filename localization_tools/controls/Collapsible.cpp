#include "localization_tools/controls/Collapsible.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element Collapsible::render() {
  constexpr double HEIGHT = 24;
  const Element arrow = ImageLabel({Image = state.open ? "kvrasset://textures/collapsibleArrowDown.png"
                                                       : "kvrasset://textures/collapsibleArrowRight.png",
                                    ImageColor = theme().BrightText, Size = 16, At = HALF});
  const Element bar = TextButton(
      {
          Size = {WHOLE, HEIGHT},
          Layout = Arrange::List,
          FillDirection = Axis::X,
          Gap = 5,
          Activated = [this] { setState(&CollapsibleState::open, !state.open); },
      },
      {{"Arrow", Frame({Size = HEIGHT}, {{"Image", arrow}})},
       {"Title", Label(props.title, {Size = {WHOLE - HEIGHT, HEIGHT}})}});
  Children parts = {{"Bar", bar}, {"Content", state.open ? props.renderContent() : nothing}};
  return props.growsWithContent ? Column({}, std::move(parts))
                                : Column({Gap = 5, Size = {WHOLE, HEIGHT}}, std::move(parts));
}

}  // namespace localization_tools
