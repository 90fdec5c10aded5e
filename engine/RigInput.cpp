/*
 * Turns taps, keys, pads and gestures into queued input events. The short calls only queue, so
 * nothing happens until the next step; swipes, long presses and drags step the engine themselves
 * and return with their last event handled. `_contacts` holds the last point of each finger that
 * is down, which gives a move its delta and a release its place. A contact must therefore come
 * from press(), and is unknown again after release().
 */
#include "engine/Rig.h"
#include "engine/input/Input.h"

// What a person's hands do.

namespace {

constexpr double FRAME = 1.0 / 60;
constexpr double TAKEOVER = 11;  // px that a touch moves before a scrolling frame takes it

// Looks the object up by address in dump(), so one that is hidden or cut off entirely throws
// instead of giving a point. A seen part from {10, 20} to {50, 40} gives {30, 30}.
Vector2 middleSeen(const Rig& rig, const Object& object) {
  for (const Rig::Shown& shown : rig.dump()) {
    if (shown.object.get() == &object) return (shown.seen.min + shown.seen.max) * 0.5;
  }
  throw Failure("Nothing is seen of " + object.path());
}

}  // namespace

void Rig::tap(const Object& object) { tap(middleSeen(*this, object)); }

void Rig::tap(Vector2 point) { release(press(point)); }

void Rig::tapTwice(const Object& object, double pause) {
  // Found once, before the first tap: that tap may move or hide the object, and a second look
  // would then miss it or throw.
  const Vector2 point = middleSeen(*this, object);
  tap(point);
  advance(pause);
  tap(point);
}

int Rig::press(Vector2 point) {
  // Numbers start at 1 and are not used again, so a later finger is not taken for an earlier one.
  const int contact = ++_lastContact;
  _contacts[contact] = point;
  engine().input().queue({.id = contact, .kind = InputKind::Touch, .state = InputState::Begin, .position = point});
  return contact;
}

void Rig::move(int contact, Vector2 point) {
  // Throws std::out_of_range for a contact that is not down. The delta is taken before `at` is
  // overwritten: from {10, 10} to {13, 10} it is {3, 0}.
  Vector2& at = _contacts.at(contact);
  engine().input().queue({contact, InputKind::Touch, InputState::Change, point, point - at});
  at = point;
}

void Rig::release(int contact) {
  // A copy, since erase() would leave a reference dangling. The finger lifts where it last was.
  const Vector2 at = _contacts.at(contact);
  _contacts.erase(contact);
  engine().input().queue({.id = contact, .kind = InputKind::Touch, .state = InputState::End, .position = at});
}

void Rig::hover(Vector2 point) {
  engine().input().queue({.kind = InputKind::PointerMove, .state = InputState::Change, .position = point});
}

void Rig::click(Vector2 point) {
  hover(point);
  for (const InputState state : {InputState::Begin, InputState::End}) {
    engine().input().queue({.kind = InputKind::Mouse, .state = state, .position = point});
  }
}

void Rig::wheel(Vector2 point, Vector2 notches) {
  engine().input().queue({.kind = InputKind::Wheel, .state = InputState::Change, .position = point, .delta = notches});
}

void Rig::focus(Object& box) { engine().input().focus(box); }

void Rig::type(std::string text) { engine().input().queueText(std::move(text)); }

void Rig::key(KeyCode code) {
  key(code, true);
  key(code, false);
}

void Rig::key(KeyCode code, bool down) {
  engine().input().queue({.kind = InputKind::Key, .state = down ? InputState::Begin : InputState::End, .key = code});
}

void Rig::returnKey() { engine().input().queueReturnKey(); }

void Rig::back() { engine().input().queueBack(); }

void Rig::statusBarTap() { engine().input().queueStatusBarTap(); }

void Rig::pad(KeyCode button, int gamepad) {
  pad(button, true, gamepad);
  pad(button, false, gamepad);
}

void Rig::pad(KeyCode button, bool down, int gamepad) {
  engine().input().queue({.kind = InputKind::GamepadButton,
                          .state = down ? InputState::Begin : InputState::End,
                          .key = button,
                          .gamepad = gamepad});
}

void Rig::stick(int side, Vector2 position, int gamepad) {
  // A stick not used before gets an entry at {0, 0}, so it starts centred. Going to {1, 0} is a
  // Begin, on to {0.5, 0} a Change with delta {-0.5, 0}, and back to {0, 0} an End.
  Vector2& at = _sticks[{gamepad, side}];
  const bool wasCentred = at == Vector2();
  const InputState state = position == Vector2() ? InputState::End
                           : wasCentred          ? InputState::Begin
                                                 : InputState::Change;
  // From centre to centre nothing has begun, so there is nothing to end.
  if (wasCentred && state == InputState::End) return;
  const KeyCode key = side == 1 ? KeyCode::Thumbstick1 : KeyCode::Thumbstick2;
  engine().input().queue({0, InputKind::Thumbstick, state, position, position - at, key, gamepad});
  at = position;
}

void Rig::longPress(Vector2 point) {
  const int contact = press(point);
  advance(0.6);
  // This only queues the End; the step after it is what gets it handled before the call returns.
  release(contact);
  step();
}

void Rig::swipe(Vector2 from, Direction direction, int touches) {
  constexpr double LENGTH = 90;
  const double x = direction == Direction::Left ? -LENGTH : direction == Direction::Right ? LENGTH : 0;
  const double y = direction == Direction::Up ? -LENGTH : direction == Direction::Down ? LENGTH : 0;
  std::vector<int> contacts;
  for (int i = 0; i < touches; ++i) contacts.push_back(press(from + Vector2{20.0 * i, 0}));
  // Three moves of 30 px, each after a step, so that the engine sees the fingers down before they
  // move. The last move and the releases share the final step.
  for (int part = 1; part <= 3; ++part) {
    step(FRAME);
    for (const int contact : contacts) move(contact, _contacts.at(contact) + Vector2{x, y} * (1.0 / 3));
  }
  for (const int contact : contacts) release(contact);
  step(FRAME);
}

void Rig::drag(Vector2 from, Vector2 way, double seconds) {
  const int contact = press(from);
  // At least one frame, so that 0 seconds still moves the finger; 0.5 s gives 30 frames.
  const int frames = std::max(1, static_cast<int>(std::lround(seconds / FRAME)));
  const double begun = engine().now();
  for (int frame = 1; frame <= frames; ++frame) {
    const double part = static_cast<double>(frame) / frames;
    // Measured from the beginning, not added up frame by frame, so rounding does not pile up and
    // the last step ends at `begun + seconds`.
    step(begun + seconds * part - engine().now());
    move(contact, from + way * part);
  }
  release(contact);
  // Handles the last move and the release without letting time pass.
  step(0);
}

void Rig::drag(Object& frame, Vector2 way, double velocity) {
  const double length = std::hypot(way.x, way.y);
  // Without a length there is no direction, and the division below would be by 0.
  if (length == 0) return;
  if (frame.kind() != Kind::ScrollingFrame) throw Failure(frame.path() + " is no scrolling frame");
  const Vector2 before = frame.get(CanvasPosition);
  const Vector2 direction = way * (1 / length);
  // The canvas position runs against the finger: a way of {0, -100} takes it from 0 to 100.
  const Vector2 goal = frame.get(CanvasPosition) - way;
  const Vector2 middle = middleSeen(*this, frame);
  const Vector2 run = direction * (velocity * 0.1);  // the last tenth of a second, at this speed

  const int contact = press(middle);
  step(FRAME);
  move(contact, middle + direction * TAKEOVER);
  step(FRAME);
  const auto approach = [&](Vector2 wanted) {  // past an end the content follows at half the finger's way
    for (int round = 0; round < 40; ++round) {
      // What is still missing is added to the finger's way. At half the way 100 px shrink to 50,
      // then 25, and are below the limit after 27 rounds; steps of 0 keep the clock still
      // meanwhile.
      const Vector2 missing = frame.get(CanvasPosition) - wanted;
      if (std::hypot(missing.x, missing.y) < 1e-6) break;
      move(contact, _contacts.at(contact) + missing);
      step(0);
    }
  };
  approach(goal + run);
  if (frame.get(CanvasPosition) == before) throw Failure(frame.path() + " does not scroll that way");
  advance(0.15);  // the finger rests
  // Covers the run in six frames. At 600 px/s the run is 60 px, so each frame of 1/60 s adds 10 px
  // and the last one ends on `goal`.
  for (int part = 1; velocity != 0 && part <= 6; ++part) {
    step(FRAME);
    approach(goal + run * (1 - part / 6.0));
  }
  release(contact);
  step(0);
}
