#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Component.h"
#include "widgets/menus/ListPicker.h"

namespace widgets {

struct DropDownListProps {
  std::vector<PickerItem> items = {};
  std::string itemSelected = {};  // the text on the button; it stays until the caller gives another
  Attributes attributes = {};
  bool operator==(const DropDownListProps&) const = default;
};

struct DropDownListState {
  bool isOpen = false;
  Rect place = {};  // of the button, when the list was opened
  bool operator==(const DropDownListState&) const = default;
};

// A button that shows what is chosen, and a list of all that could be. A choice closes the list, then its `onSelect` is
// called.
class DropDownList : public vuxel::Component<DropDownListProps, DropDownListState> {
  vuxel::Element render() override;
  vuxel::Element renderList();
  void open(const Object& button);

  const Callback<void()> _close = [this] { setState(&DropDownListState::isOpen, false); };
};

}  // namespace widgets
