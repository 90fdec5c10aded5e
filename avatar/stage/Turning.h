#pragma once

#include <array>
#include <set>

#include "engine/Owner.h"
#include "engine/input/Input.h"

namespace avatar {

// Turns a figure: under a finger or the mouse, with keys and the right stick. Let go of, it glides on. Who swims leans
// forward. Whoever turns it by gamepad sees no mouse pointer.
class Turning final : public Owner {
 public:
  Turning() = default;
  ~Turning() override { end(); }

  void begin();  // hears keys and stick from now on
  void end();    // until now; what is held counts as let go

  Attributes follow();  // of the box that hears the fingers
  void swim(bool isSwimming);

  double heading() const;  // in degrees
  double tilt() const;     // below 0: forward
  Signal<> turned, doubleTapped;

 private:
  void press(const Input& input);
  void drag(const Input& input);
  void release(const Input& input);
  void pressKey(const Input& key);
  void pushStick(const Input& stick);
  double keySpeed() const;
  bool isMoving() const;
  void wake();
  Promise<Done> turn();

  double _heading = 0, _last = 0, _momentum = 0, _tilt = 0, _stick = 0;  // in radians; the last but one: forward
  const ObjectRef _box = ObjectRef::slot();
  bool _isSwimming = false, _isTurning = false;
  std::optional<int> _finger;
  Vector2 _start, _at;
  std::set<KeyCode> _keys;
  double _tapTime = -1;
  Vector2 _tapPlace;
  std::array<Connection, 3> _inputs;
  Connection _kindChanged;
};

}  // namespace avatar
