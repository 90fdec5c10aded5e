#include "host/console/GamepadKeys.h"

#include <map>

namespace host {

bool GamepadKeys::take(const Input& key) {
  static const std::map<KeyCode, KeyCode> BUTTONS = {
      {KeyCode::Up, KeyCode::DPadUp},        {KeyCode::Down, KeyCode::DPadDown},
      {KeyCode::Left, KeyCode::DPadLeft},    {KeyCode::Right, KeyCode::DPadRight},
      {KeyCode::Return, KeyCode::ButtonA},   {KeyCode::Escape, KeyCode::ButtonB},
      {KeyCode::A, KeyCode::ButtonA},        {KeyCode::B, KeyCode::ButtonB},
      {KeyCode::X, KeyCode::ButtonX},        {KeyCode::Y, KeyCode::ButtonY},
      {KeyCode::PageUp, KeyCode::ButtonL1},  {KeyCode::PageDown, KeyCode::ButtonR1},
      {KeyCode::Tab, KeyCode::ButtonSelect}, {KeyCode::Space, KeyCode::ButtonR3}};
  static const std::map<KeyCode, Vector2> STICK = {
      {KeyCode::I, {0, 1}}, {KeyCode::K, {0, -1}}, {KeyCode::J, {-1, 0}}, {KeyCode::L, {1, 0}}};
  const bool isEscape = key.key == KeyCode::Escape;  // also out of the typing
  if (_input.focusedBox() && !isEscape && key.state != InputState::End) return false;
  const auto button = BUTTONS.find(key.key);
  const auto push = STICK.find(key.key);
  if (button == BUTTONS.end() && push == STICK.end()) return false;
  if (key.state == InputState::Change) return true;  // a held one repeats its moves by itself
  const bool isDown = key.state == InputState::Begin;
  if (button != BUTTONS.end()) {
    _input.queue({.kind = InputKind::GamepadButton, .state = key.state, .key = button->second, .gamepad = 1});
    return true;
  }
  const Vector2 before = _stick;
  _stick = isDown ? push->second : Vector2();
  if (before == _stick) return true;
  _input.queue({.kind = InputKind::Thumbstick,
                .state = !isDown               ? InputState::End
                         : before == Vector2() ? InputState::Begin
                                               : InputState::Change,
                .position = _stick,
                .delta = _stick - before,
                .key = KeyCode::Thumbstick2,
                .gamepad = 1});
  return true;
}

}  // namespace host
