#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>

#include "base/Enumeration.h"
#include "base/Signal.h"
#include "engine/Live.h"
#include "engine/ObjectRef.h"
#include "engine/Values.h"

class Engine;
class Object;

enum class InputKind : std::uint8_t { Touch, Mouse, RightMouse, PointerMove, Wheel, Key, GamepadButton, Thumbstick };
enum class InputState : std::uint8_t { Begin, Change, End, Cancel };

ENUMERATION(KeyCode, None, Return, Backspace, Delete, Escape, Tab, Space, Left, Right, Up, Down, Home, End, PageUp,
            PageDown, Shift, Control, Alt, Command, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W,
            X, Y, Z, Zero, One, Two, Three, Four, Five, Six, Seven, Eight, Nine, ButtonA, ButtonB, ButtonX, ButtonY,
            ButtonL1, ButtonR1, ButtonL2, ButtonR2, ButtonL3, ButtonR3, ButtonStart, ButtonSelect, DPadUp, DPadDown,
            DPadLeft, DPadRight, Thumbstick1, Thumbstick2);

enum class PointerOverride : std::uint8_t { None, Shown, Hidden };  // of the mouse pointer, by the program

// One contact keeps one id from begin to end.
struct Input {
  int id = 0;
  InputKind kind = InputKind::Touch;
  InputState state = InputState::Begin;
  Vector2 position, delta;
  KeyCode key = KeyCode::None;
  int gamepad = 0;
  bool operator==(const Input&) const = default;

  // Of an `InputEnd`: a mouse has left the box, and may still drag something of it.
  bool isHoverOnly() const { return kind == InputKind::PointerMove && state == InputState::End; }
};

namespace engine {

class Editing;

// Device input in, events of objects and app-wide signals out. What is queued is handled at the start of the next
// frame. Points count from the top left corner of the layers' area.
class InputService {
 public:
  explicit InputService(Engine& engine);
  ~InputService();

  // From the window or a test. A contact begins, changes and ends under one kind and id; while a mouse button is down,
  // `PointerMove` moves its contact too. A wheel's `delta` counts notches, up and left above 0. A held key's repeats
  // are changes.
  void queue(const Input& input);
  void queueText(std::string text);       // typed characters
  void queueComposing(std::string text);  // what an input method has so far; the typed characters take its place
  void queueReturnKey();                  // the on-screen keyboard's
  void queueBack();
  void queueStatusBarTap();

  // The boxes' own events come first. `taken`: an `Active` box was there, or a key went to a text box.
  Signal<const Input&, bool> began, changed, ended;
  Signal<Direction, int> swiped;
  Signal<> back, statusBarTapped;
  Signal<const std::string&> command;  // the `Command` of a button that was activated

  bool held(KeyCode code) const;
  Live<std::set<int>> gamepads{{}};  // the numbers of those that are there; whoever presses is
  bool connected(int gamepad) const { return gamepads.get().contains(gamepad); }
  Vector2 stick(int gamepad, int side) const;  // 1: left, 2: right; right and up are above 0
  Live<InputKind> lastKind{InputKind::Touch};
  Live<bool> pointerShown{true};
  Live<PointerOverride> pointerOverride{PointerOverride::None};

  ObjectRef focusedBox() const;
  void focus(Object& box);
  void release();
  Editing& editing();

  // True if the device used its back button itself, for what it shows over the program.
  std::function<bool()> takesBack;
  // The device's own layer over the program, such as its keyboard. What happens there leaves the focus where it is, and
  // nobody else hears of it.
  ObjectRef deviceLayer;
  // Somebody wants to cut, copy or paste in the focused box, here.
  Signal<Vector2> menuWanted;

  bool isTinted(const Object& button) const;          // pressed or hovered
  void activate(Object& object, const Input& input);  // a tap on it, or the pad's A

  void objectLeft(Object& object);  // destroyed, or outside the live tree
  bool settle();                    // a hidden text box gives up the focus; true if one did
  void advance();                   // long presses
  double quietTime() const;         // 0 while something is held, else until the caret blinks

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
