#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "packages/vuxel/Component.h"

namespace widgets {

struct Tab {
  std::string label = {};
  Callback<vuxel::Element()> content = {};  // called while the tab is selected
  bool operator==(const Tab&) const = default;
};

struct TabbedFrameProps {
  std::vector<Tab> tabs = {};  // one at least
  Attributes attributes = {};
  bool operator==(const TabbedFrameProps&) const = default;
};

struct TabbedFrameState {
  std::size_t selectedTabIndex = 0;
  bool operator==(const TabbedFrameState&) const = default;
};

// A row of tabs, and what the selected one holds below it.
class TabbedFrame : public vuxel::Component<TabbedFrameProps, TabbedFrameState> {
  vuxel::Element render() override;
};

}  // namespace widgets
