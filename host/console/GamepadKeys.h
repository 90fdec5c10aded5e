#pragma once

#include "engine/input/Input.h"

namespace host {

// A desk's keys in place of a television's gamepad: arrows, A or Return, B or Escape, X, Y, Page Up and Down for the
// bumpers, I J K L for the right stick, Space to press it, Tab for View. While somebody types, keys are keys.
class GamepadKeys {
 public:
  explicit GamepadKeys(engine::InputService& input) : _input(input) {}
  bool take(const Input& key);  // true if it was one of these

 private:
  engine::InputService& _input;
  Vector2 _stick;
};

}  // namespace host
