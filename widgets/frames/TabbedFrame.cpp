#include "widgets/frames/TabbedFrame.h"

#include <algorithm>

#include "base/Error.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"

namespace widgets {

using namespace vuxel;

Element TabbedFrame::render() {
  constexpr double HEIGHT = 30, LINE = 2;
  if (props.tabs.empty()) throw Error("Tabbed frame has no tabs. If this functionality is desired, use a Frame.");
  const std::size_t count = props.tabs.size(), selected = std::min(state.selectedTabIndex, count - 1);

  const Element line = Frame({Size = {WHOLE, LINE}, At = {0, WHOLE}, BackgroundColor = Constants::Color::BLUE_PRIMARY});
  Children buttons;
  for (std::size_t i = 0; i < count; ++i) {
    const std::string& label = props.tabs[i].label;
    buttons.push_back({std::to_string(i + 1),
                       TextButton({textLook(font().Body, theme().TextEmphasis), Text = label, TextEllipsis = true,
                                   Size = {1.0 / static_cast<double>(count) * WHOLE, WHOLE},
                                   Activated = [this, i] { setState(&TabbedFrameState::selectedTabIndex, i); }},
                                  {{"Line", i == selected ? line : nothing}})});
  }
  const Element bar = Row({Size = {WHOLE, HEIGHT}, BackgroundColor = theme().BackgroundUIDefault}, std::move(buttons));
  // Another tab's content is another one, whatever it is made of.
  return Column(props.attributes,
                {{"TabBar", bar}, {"Content" + std::to_string(selected + 1), props.tabs[selected].content()}});
}

}  // namespace widgets
