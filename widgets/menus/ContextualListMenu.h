#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/navigation/BackNavigationLock.h"
#include "common/navigation/Page.h"
#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"
#include "widgets/menus/ListPicker.h"

namespace widgets {

struct ContextualListMenuProps {
  std::string title = {};  // whose menu it is, if that is not plain
  std::vector<PickerItem> items = {};
  Rect anchor = {};                // what was tapped, on the screen
  Callback<void()> onCancel = {};  // the menu shall go: its owner takes it away
  // From the store.
  PageInfo page = {};
  Vector2 screenSize = {};
  engine::Insets inset = {};
  bool operator==(const ContextualListMenuProps&) const = default;
};

// An AnchoredMenu over everything, whose owner mounts it in the page while it is open.
class ContextualListMenu : public vuxel::Component<ContextualListMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  void willUnmount() override { _page.reset(); }
  vuxel::Element render() override;

  std::optional<BackNavigationLock> _page;  // the device's back button closes the menu, not the page below it
};

}  // namespace widgets
