#pragma once

#include <map>

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"
#include "shell/screens/Route.h"

namespace shell {

std::string nameOf(HubTab tab);  // while rendering

struct TabDockProps {
  HubTab tab = HubTab::Home;  // the open one
  bool isFocused = false;     // the gamepad is on it
  bool isShown = true;        // else it slides away
  Callback<void(HubTab)> onSelect = {};
  Callback<void()> onEnter = {};  // A on a tab, or down from it
  bool operator==(const TabDockProps&) const = default;
};

// The names of the hub's panes: the one that has the selection is open.
class TabDock : public vuxel::Component<TabDockProps> {
  vuxel::Element render() override;

  std::map<HubTab, ObjectRef> _tabs;
  vello::Animated _shown{motions::DOCK};
};

}  // namespace shell
