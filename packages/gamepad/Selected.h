#pragma once

#include "packages/vuxel/Component.h"

namespace gamepad {

// Tells a component whether the gamepad is on its box, and renders it again when that changes. As a member,
// `Selected _selected{*this}`, for a box that looks like it:
//
//   ImageButton({_selected.follow(), Selectable = true, ImageColor = _selected ? BLUE : GREY})
class Selected {
 public:
  explicit Selected(vuxel::ComponentBase& owner) : _owner(owner) {}
  Selected(const Selected&) = delete;
  Selected& operator=(const Selected&) = delete;

  Attributes follow();
  operator bool() const { return _isOn; }

 private:
  void turn(bool on);

  vuxel::ComponentBase& _owner;
  bool _isOn = false;
};

}  // namespace gamepad
