#include "widgets/frames/TabbedFrame.h"

#include <algorithm>

#include "base/Error.h"
#include "widgets/frames/TabStrip.h"

namespace widgets {

using namespace vuxel;

Element TabbedFrame::render() {
  if (props.tabs.empty()) throw Error("Tabbed frame has no tabs. If this functionality is desired, use a Frame.");
  const std::size_t selected = std::min(state.selectedTabIndex, props.tabs.size() - 1);
  std::vector<std::string> labels;
  for (const Tab& tab : props.tabs) labels.push_back(tab.label);
  const Element bar =
      make<TabStrip>({.labels = std::move(labels), .selected = selected, .onSelected = [this](std::size_t index) {
                        setState(&TabbedFrameState::selectedTabIndex, index);
                      }});
  // Another tab's content is another one, whatever it is made of.
  return Column(props.attributes,
                {{"TabBar", bar}, {"Content" + std::to_string(selected + 1), props.tabs[selected].content()}});
}

}  // namespace widgets
