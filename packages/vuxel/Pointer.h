#pragma once

#include "packages/vuxel/Component.h"

namespace vuxel {

// Tells a component whether its box is pressed, or has the mouse over it; it renders again when that changes. As a
// member, `Pointer _pointer{*this}`, for a box that looks like it:
//
//   ImageButton({_pointer.follow(), Image = _pointer.isPressed() ? "button-pressed" : "button"})
class Pointer {
 public:
  explicit Pointer(ComponentBase& owner) : _owner(owner) {}
  Pointer(const Pointer&) = delete;
  Pointer& operator=(const Pointer&) = delete;

  Attributes follow();  // without the engine's own tint of what is pressed; `PressTint = true` after it keeps that
  bool isPressed() const { return _isPressed; }  // no longer once a list around it scrolls with the finger
  bool isOver() const { return _isOver; }
  bool isTouched() const { return _isTouched; }  // pressed, or the mouse has come over it and not clicked since

 private:
  void turn(bool& what, bool on);

  ComponentBase& _owner;
  bool _isPressed = false, _isOver = false, _isTouched = false;
};

}  // namespace vuxel
