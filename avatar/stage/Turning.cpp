#include "avatar/stage/Turning.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/configuration/Flags.h"
#include "engine/Engine.h"
#include "engine/input/HitTest.h"

namespace avatar {

namespace {

constexpr double DEGREES = 180 / std::numbers::pi;
constexpr double A_PIXEL = 0.0065;                      // radians
constexpr double INERTIA = 0.9, REST = 0.001;           // of a glide, frame by frame
constexpr double STICK = 3, DEAD_ZONE = 0.2;            // radians a second when it is pushed all the way
constexpr double LEANING = -60 / DEGREES, LEAN = 0.04;  // a frame

}  // namespace

void Turning::begin() {
  engine::InputService& input = engine::current().input();
  const auto hear = [this](const Input& pressed, bool) {
    pressKey(pressed);
    pushStick(pressed);
  };
  _inputs = {input.began.connect(hear), input.changed.connect(hear), input.ended.connect(hear)};
  const auto showPointer = [&input] {
    const InputKind kind = input.lastKind.get();
    input.pointerShown.set(kind != InputKind::GamepadButton && kind != InputKind::Thumbstick);
  };
  _kindChanged = input.lastKind.changed.connect(showPointer);
  showPointer();
}

void Turning::end() {
  _inputs = {};
  _kindChanged = {};
  engine::current().input().pointerShown.set(true);
  _keys.clear();
  _finger.reset();
  _stick = _momentum = 0;
}

Attributes Turning::follow() {
  return {Ref = _box, InputStart = [this](const Input& input) { press(input); },
          InputMove = [this](const Input& input) { drag(input); },
          InputEnd = [this](const Input& input) { release(input); }};
}

double Turning::heading() const { return _heading * DEGREES; }
double Turning::tilt() const { return _tilt * DEGREES; }

void Turning::swim(bool isSwimming) {
  _isSwimming = isSwimming;
  wake();
}

void Turning::press(const Input& input) {
  if (_finger || (input.kind != InputKind::Touch && input.kind != InputKind::Mouse)) return;
  _finger = input.id;
  _start = _at = input.position;
  wake();
}

void Turning::drag(const Input& input) {
  if (_finger != input.id) return;
  const bool isElsewhere = flags::FFlagDontRotateCharacterWhenInputSunk() &&
                           engine::hitTest(engine::current(), input.position).stop != _box.get();
  if (!isElsewhere) _heading += (input.position.x - _at.x) * A_PIXEL;
  _at = input.position;
}

void Turning::release(const Input& input) {
  constexpr double SOON = 0.25, NEAR = 30, TAP = 10;
  if (_finger != input.id || input.isHoverOnly()) return;
  _finger.reset();
  const double now = engine::now();
  const auto isNear = [&input](Vector2 place, double radius) {
    return std::hypot(input.position.x - place.x, input.position.y - place.y) <= radius;
  };
  const bool isTap = isNear(_start, TAP);  // quick flicks only turn the figure
  const bool isSecond = isTap && _tapTime >= 0 && now - _tapTime <= SOON && isNear(_tapPlace, NEAR);
  _tapTime = isTap ? now : -1;
  _tapPlace = input.position;
  if (isSecond) doubleTapped.fire();
}

void Turning::pressKey(const Input& key) {
  if (key.kind != InputKind::Key) return;
  if (key.state == InputState::End) {
    _keys.erase(key.key);
  } else if (!engine::current().input().focusedBox()) {
    _keys.insert(key.key);
    wake();
  }
}

// A push from rest begins an input, and letting go ends it.
void Turning::pushStick(const Input& stick) {
  if (stick.kind != InputKind::Thumbstick || stick.key != KeyCode::Thumbstick2) return;
  const double x = engine::current().input().stick(stick.gamepad, 2).x;
  _stick = std::abs(x) > DEAD_ZONE ? STICK * x : 0;
  wake();
}

double Turning::keySpeed() const {
  const auto held = [this](KeyCode key) { return _keys.contains(key) ? std::numbers::pi : 0; };
  return held(KeyCode::Right) + held(KeyCode::D) - held(KeyCode::Left) - held(KeyCode::A);
}

bool Turning::isMoving() const {
  return _finger || _momentum != 0 || _stick != 0 || keySpeed() != 0 || _tilt != (_isSwimming ? LEANING : 0);
}

void Turning::wake() {
  if (!_isTurning && isMoving()) run(turn());
}

Promise<Done> Turning::turn() {
  _isTurning = true;
  _last = _heading;
  while (isMoving()) {
    const double seconds = co_await engine::nextFrame();
    if (_finger) {
      _momentum = _heading - _last;
    } else if (_momentum != 0) {
      _momentum = std::abs(_momentum * INERTIA) < REST ? 0 : _momentum * INERTIA;
      _heading += _momentum;
    }
    _heading += seconds * (keySpeed() + _stick);
    const double goal = _isSwimming ? LEANING : 0;
    _tilt = _tilt < goal ? std::min(_tilt + LEAN, goal) : std::max(_tilt - LEAN, goal);
    _last = _heading;
    turned.fire();
  }
  _isTurning = false;
  co_return Done{};
}

}  // namespace avatar
