/*
 * Declares a dropdown whose owner passes the current text and the choices as props, while the
 * control itself keeps just whether its list is open.
 */
#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Pointer.h"

namespace localization_tools {

struct DropdownItem {
  std::string text;
  Callback<void()> onActivated;
  // Compares member by member, so two items with the same text still differ if their callbacks do.
  bool operator==(const DropdownItem&) const = default;
};

struct DropdownProps {
  ObjectRef window = {};  // while the list is open, its curtain covers this
  std::string currentText = {};
  double listItemHeight = 25;
  std::vector<DropdownItem> listItems = {};
  bool operator==(const DropdownProps&) const = default;
};

struct DropdownState {
  bool open = false;
  bool operator==(const DropdownState&) const = default;
};

// Fills its parent.
class Dropdown final : public vuxel::Component<DropdownProps, DropdownState> {
  vuxel::Element render() override;
  vuxel::Element renderList(Vector2 position);
  void close();

  vuxel::Pointer _pointer{*this};
};

}  // namespace localization_tools
