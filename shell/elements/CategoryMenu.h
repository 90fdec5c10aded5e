#pragma once

#include <map>
#include <string>
#include <vector>

#include "packages/vuxel/Component.h"

namespace shell {

struct CategoryMenuProps {
  std::vector<std::string> names = {};
  int chosen = 0;
  bool isFocused = true;  // the gamepad is in it
  Callback<void(int)> onChoose = {};
  Callback<void()> onEnter = {};  // A, or a push to the right: to what the category holds; empty if that is nothing
  Attributes attributes = {};
  bool operator==(const CategoryMenuProps&) const = default;
};

struct CategoryMenuState {
  int selected = -1;  // none
  bool operator==(const CategoryMenuState&) const = default;
};

// Categories, one below the other. The one that the gamepad comes to is chosen.
class CategoryMenu : public vuxel::Component<CategoryMenuProps, CategoryMenuState> {
  vuxel::Element render() override;
  void select(int category);
  void unselect(int category);
  std::map<int, ObjectRef> _buttons;
};

}  // namespace shell
