#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Element.h"

namespace widgets {

struct PickerItem {
  std::string text = {}, displayIcon = {};
  Callback<void()> onSelect = {};
  bool operator==(const PickerItem&) const = default;
};

// The rows of a menu, as wide as what they stand in. A tap calls the row's `onSelect`, which closes the menu or leaves
// it open.
vuxel::Element ListPicker(const std::vector<PickerItem>& items, double maxHeight = 10000);

}  // namespace widgets
