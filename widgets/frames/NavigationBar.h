#pragma once

#include <string>

#include "engine/host/Device.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct NavigationBarProps {
  std::string title = {};
  std::string icon = "UniApp/icons/ic-kivora-close";
  double iconSize = 36, buttonSize = 36, buttonLeftPadding = 10;
  Callback<void()> onNavigationButtonActivated = {};  // without one the button leaves the page
  Attributes titleAttributes = {};
  Attributes attributes = {};
  engine::Platform platform = engine::Platform::Windows;  // from the store
  bool operator==(const NavigationBarProps&) const = default;
};

// The bar on top of a page: a button at the left that leads away from it, and its title in the middle.
class NavigationBar : public vuxel::Component<NavigationBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void leave();
};

}  // namespace widgets
