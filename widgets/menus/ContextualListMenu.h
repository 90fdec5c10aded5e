#pragma once

#include <vector>

#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"
#include "widgets/menus/ListPicker.h"

namespace widgets {

struct ContextualListMenuProps {
  std::vector<PickerItem> items = {};
  Rect anchor = {};                // what was tapped, on the screen
  Callback<void()> onCancel = {};  // the menu shall go: its owner takes it away
  // From the store.
  Vector2 screenSize = {};
  engine::Insets inset = {};
  bool operator==(const ContextualListMenuProps&) const = default;
};

// An AnchoredMenu over everything, whose owner mounts it in the page while it is open.
class ContextualListMenu : public vuxel::Component<ContextualListMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
