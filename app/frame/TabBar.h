#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"
#include "common/navigation/AppPage.h"
#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"

namespace app {

struct Tab {
  AppPage page = AppPage::None;
  std::string iconOn = {}, iconOff = {};
  std::string actionType = {};  // what the host is told when the tab is tapped; may be empty
  int badgeCount = 0;
  bool operator==(const Tab&) const = default;
};

struct TabBarProps {
  std::vector<Tab> items = {};
  AppPage selected = AppPage::None;
  Callback<void(const Tab&)> onActivated = {};
  // From the store.
  bool isVisible = true;
  Vector2 screenSize = {};
  engine::Insets inset = {};
  bool operator==(const TabBarProps&) const = default;
};

// The bar along the bottom edge, above every page. Its icons stand in a row of 600 at the most, clear of the device's
// own bar.
class TabBar : public vuxel::Component<TabBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderTab(const Tab& tab);
};

}  // namespace app
