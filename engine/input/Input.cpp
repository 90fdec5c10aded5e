#include "engine/input/Input.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Editing.h"
#include "engine/input/HitTest.h"
#include "engine/input/Selection.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/ScrollBar.h"
#include "engine/motion/Scroll.h"
#include "engine/painting/Painter.h"

namespace engine {

namespace {

constexpr double TAP_RADIUS = 10;
constexpr double DOUBLE_TAP = 0.4;  // the longest pause in it
constexpr double LONG_PRESS = 0.5;
constexpr double SWIPE_WAY = 30;
constexpr double SWIPE_VELOCITY = 300;

using Boxes = std::vector<ObjectRef>;

Boxes refs(const std::vector<Object*>& objects) {
  Boxes boxes;
  for (const Object* const object : objects) boxes.push_back(object->ref());
  return boxes;
}

template <class E, class... Args>
void fireAll(const Boxes& boxes, E event, const Args&... args) {
  for (const ObjectRef& box : Boxes(boxes)) {
    if (box) box->fire(event, args...);
  }
}

bool contains(const Boxes& boxes, const ObjectRef& box) {
  return std::find(boxes.begin(), boxes.end(), box) != boxes.end();
}

Input as(Input input, InputKind kind, InputState state) {
  input.kind = kind;
  input.state = state;
  return input;
}

// A finger or a mouse button that is down.
struct Contact {
  Input input;
  Vector2 start;
  double since = 0;
  Boxes boxes;         // that got its begin
  ObjectRef target;    // the one that stopped the search
  Boxes scrollers;     // around it, the innermost first
  ObjectRef scroller;  // the one that has taken it
  bool hasMoved = false;
  bool isTap = true;
  bool isRest = false;  // of a row of quick taps: what the first has hit isn't there any more
  bool isLong = false;
  bool isSwipeTold = false;
  bool isDevices = false;    // on the device's own layer
  bool isSelecting = false;  // in a text box
  int presses = 1;           // in a row, at one place
  struct Bar {
    ObjectRef frame;
    Axis axis = Axis::Y;
    double past = 0;  // so far beyond the canvas's end has the mouse gone on
  };
  std::optional<Bar> bar;  // that it has taken

  bool isOnText() const { return target && target->kind() == Kind::TextBox; }
  Vector2 way() const { return input.position - start; }
  bool isNear() const { return std::hypot(way().x, way().y) <= TAP_RADIUS; }
};

struct Swipe {
  Direction direction;
  double length;
};
Swipe swipeOf(Vector2 way) {
  if (std::abs(way.x) > std::abs(way.y)) return {way.x < 0 ? Direction::Left : Direction::Right, std::abs(way.x)};
  return {way.y < 0 ? Direction::Up : Direction::Down, std::abs(way.y)};
}

}  // namespace

struct InputService::State {
  InputService& service;
  Engine& engine;
  Editing editing;
  std::vector<Contact> contacts;
  Contact last;                   // that began
  std::optional<Contact> tapped;  // the last one that was a tap, since its end
  std::set<KeyCode> held;
  std::map<std::pair<int, KeyCode>, Vector2> sticks;  // by gamepad
  std::optional<Input> pointer;                       // where it was last
  Boxes hovered;
  ObjectRef hoveredTarget;
  bool hasPressed = false;  // something in this frame: what follows waits until that has done its work

  void arrive(std::function<void()> event) {
    engine.arrive([this, event = std::move(event)] { hasPressed ? arrive(event) : event(); });
  }

  // A finger that had to wait was aimed at what lay there before: it presses nothing else, and only scrolls or swipes.
  void take(const Input& input, const std::optional<ObjectRef>& aim = {}) {
    engine.arrive([this, input, aim] {
      if (hasPressed) return take(input, aim ? aim : aimOf(input));
      handle(input, !aim || *aim == aimOf(input));
    });
  }

  ObjectRef aimOf(const Input& input) const {
    const bool isFinger = input.kind == InputKind::Touch || input.kind == InputKind::Mouse;
    if (!isFinger || input.state != InputState::Begin) return {};
    const ObjectRef box = lyingAt(input.position);
    return isDevices(box) ? service.deviceLayer : box;  // a keyboard's keys change their signs under the fingers
  }

  ObjectRef lyingAt(Vector2 place) const {
    const Hit hit = hitTest(engine, place);
    return hit.stop ? hit.stop->ref() : ObjectRef();
  }

  void handle(const Input& input, bool isAimed) {
    service.lastKind.set(input.kind);
    switch (input.kind) {
      case InputKind::Touch:
      case InputKind::Mouse:
      case InputKind::RightMouse: return handleContact(input, isAimed);
      case InputKind::PointerMove:
        for (const Contact& contact : std::vector(contacts)) {
          if (contact.input.kind == InputKind::Touch) continue;
          change(as(contact.input, contact.input.kind, InputState::Change), input.position);
        }
        return hover(input);
      case InputKind::Wheel: return turnWheel(input);
      case InputKind::Key: {
        const bool isTaken = static_cast<bool>(editing.box());
        hold(input);
        editing.press(input);
        return tell(input, isTaken);
      }
      case InputKind::GamepadButton:
      case InputKind::Thumbstick:
        hasPressed |= input.kind == InputKind::GamepadButton && input.state == InputState::End;
        holdGamepad(input);
        hold(input);
        engine.selection().handle(input);
        return tell(input, false);
    }
  }

  void tell(const Input& input, bool isTaken) {
    if (input.state == InputState::Begin) return service.began.fireGuarded(input, isTaken);
    if (input.state == InputState::Change) return service.changed.fireGuarded(input, isTaken);
    service.ended.fireGuarded(input, isTaken);
  }

  void hold(const Input& input) {
    if (input.state == InputState::Begin) held.insert(input.key);
    if (input.state == InputState::End || input.state == InputState::Cancel) held.erase(input.key);
  }

  void holdGamepad(const Input& input) {
    if (!service.connected(input.gamepad)) {
      std::set<int> gamepads = service.gamepads.get();
      gamepads.insert(input.gamepad);
      service.gamepads.set(std::move(gamepads));
    }
    if (input.kind == InputKind::Thumbstick)
      sticks[{input.gamepad, input.key}] = input.state == InputState::End ? Vector2() : input.position;
  }

  // --- Contacts

  Contact* find(const Input& input) {
    const auto found = std::find_if(contacts.begin(), contacts.end(), [&](const Contact& contact) {
      return contact.input.id == input.id && contact.input.kind == input.kind;
    });
    return found == contacts.end() ? nullptr : &*found;
  }

  void handleContact(const Input& input, bool isAimed) {
    const bool isKnown = find(input) != nullptr;
    if (input.state == InputState::Begin) {
      if (isKnown) end(as(input, input.kind, InputState::Cancel));  // its end was lost
      begin(input, isAimed);
    } else if (isKnown) {
      input.state == InputState::Change ? change(input, input.position) : end(input);
    }
  }

  // A row of quick taps at one place is meant for what the first has hit, not for what has taken its place.
  bool isLeftOver(const Input& input) const {
    constexpr double RADIUS = 2 * TAP_RADIUS;
    if (!tapped || input.kind != tapped->input.kind || engine.now() - tapped->since >= DOUBLE_TAP) return false;
    const Vector2 way = input.position - tapped->start;
    return std::hypot(way.x, way.y) <= RADIUS && !(lyingAt(tapped->start) == tapped->target);
  }

  // Nobody means what only keeps taps away. What comes out below it may be pressed at once.
  static bool isCover(const ObjectRef& box) {
    return box && box->kind() != Kind::TextBox && !box->hasListeners(Activated.id) && !box->hasListeners(InputEnd.id);
  }

  // A finger on content that rolls only stops it.
  bool isStopping(const Input& input, const Hit& hit) const {
    constexpr double FAST = 200;  // px/s: what is slower can be aimed at
    return input.kind == InputKind::Touch && std::ranges::any_of(hit.boxes, [this](const Object* box) {
             const Vector2 velocity = engine.scrolling().velocity(*box);
             return std::hypot(velocity.x, velocity.y) > FAST;
           });
  }

  // A mouse moves the bars of what it can't drag.
  static std::optional<Contact::Bar> barAt(const Input& input, const Hit& hit) {
    if (input.kind != InputKind::Mouse) return std::nullopt;
    for (const Object* const box : hit.boxes) {
      if (box->kind() != Kind::ScrollingFrame) continue;
      for (const Axis axis : {Axis::Y, Axis::X}) {
        const std::optional<ScrollBar> bar = scrollBarOf(*box, axis);
        if (bar && bar->place.contains(pointIn(*box, input.position))) return Contact::Bar{box->ref(), axis};
      }
    }
    return std::nullopt;
  }

  // From where the content is by now: more of it may have come meanwhile.
  void pull(Contact::Bar& taken, Vector2 way) const {
    if (!taken.frame) return;
    Object& frame = *taken.frame;
    engine.layouter().update();
    const std::optional<ScrollBar> bar = scrollBarOf(frame, taken.axis);
    const double scale = shownScale(frame);
    if (!bar || scale <= 0) return;
    const auto of = taken.axis == Axis::X ? &Vector2::x : &Vector2::y;
    Vector2 position = frame.get(CanvasPosition);
    const double wanted = position.*of + taken.past + way.*of / scale * bar->ratio;
    position.*of = std::clamp(wanted, 0.0, bar->end);
    taken.past = wanted - position.*of;
    frame.set(CanvasPosition = position);
  }

  void begin(const Input& input, bool isAimed) {
    Hit hit = hitTest(engine, input.position);
    const bool isTaken = hit.isTaken(), isOnDevices = isDevices(hit.stop ? hit.stop->ref() : ObjectRef());
    const bool isRest = isLeftOver(input);
    const std::optional<Contact::Bar> bar = barAt(input, hit);
    isAimed = isAimed && !isRest && !isStopping(input, hit) && !bar;
    if (!isAimed) {
      std::erase_if(hit.boxes, [](const Object* box) {
        const bool isForSwipes = box->hasListeners(Swiped.id) && !box->hasListeners(InputStart.id);
        return box->kind() != Kind::ScrollingFrame && !isForSwipes;
      });
      hit.stop = nullptr;
    }
    Contact contact{.input = input,
                    .start = input.position,
                    .since = engine.now(),
                    .boxes = refs(hit.boxes),
                    .isTap = isAimed,
                    .isRest = isRest,
                    .bar = bar};
    if (hit.stop) contact.target = hit.stop->ref();
    contact.isDevices = isOnDevices;
    contact.presses = pressesWith(contact);
    last = contact;
    if (input.kind == InputKind::Touch) {
      for (Object* const box : hit.boxes) {
        if (box->kind() != Kind::ScrollingFrame) continue;
        contact.scrollers.push_back(box->ref());
        engine.scrolling().hold(*box);
      }
    }
    if (input.kind == InputKind::Mouse && contact.isOnText() && contact.target == editing.box()) {
      editing.point(input.position, contact.presses, held.contains(KeyCode::Shift));
      contact.isSelecting = true;
    }
    contacts.push_back(contact);
    engine.painter().invalidate();
    fireAll(contact.boxes, InputStart, input);
    if (!contact.isDevices) tell(input, isTaken);
  }

  bool isDevices(const ObjectRef& target) const {
    return target && service.deviceLayer && target->isInside(*service.deviceLayer);
  }

  int pressesWith(const Contact& contact) const {
    const Vector2 way = contact.start - last.start;
    const bool isNext = contact.input.kind == last.input.kind && contact.target == last.target &&
                        contact.since - last.since < DOUBLE_TAP && std::hypot(way.x, way.y) <= TAP_RADIUS;
    return isNext ? last.presses + 1 : 1;
  }

  void change(Input input, Vector2 position) {
    Contact& contact = *find(input);
    input.delta = position - contact.input.position;
    input.position = position;
    const bool isTaken = hitTest(engine, position).isTaken();
    const bool wasNear = contact.isNear();
    contact.input = input;
    if (contact.isNear() != wasNear) engine.painter().invalidate();
    contact.hasMoved = contact.hasMoved || !contact.isNear();
    if (contact.bar) {
      pull(*contact.bar, input.delta);
    } else if (contact.isSelecting) {
      if (contact.presses == 1 || !contact.isNear()) editing.point(position, 1, true);
    } else if (input.kind == InputKind::Mouse && contact.isOnText() && !contact.isNear()) {
      beginSelecting(contact, 1);
      if (contact.isSelecting) editing.point(position, 1, true);
    } else if (contact.scroller) {
      drag(*contact.scroller, input.delta);
    } else if (const ObjectRef scroller = scrollerFor(contact)) {
      takeOver(contact, scroller);
    }
    fireAll(contact.boxes, InputMove, input);
    if (!contact.isDevices) tell(input, isTaken);
  }

  void beginSelecting(Contact& contact, int presses) {
    Input press = contact.input;
    press.position = contact.start;
    if (!(editing.box() == contact.target)) editing.begin(*contact.target, &press);
    if (!(editing.box() == contact.target)) return;  // a handler has decided otherwise
    contact.isSelecting = true;
    contact.presses = presses;
    editing.point(contact.start, presses);
  }

  // The axis along which the finger went further comes first: it was the first to leave the tap's radius.
  ObjectRef scrollerFor(const Contact& contact) const {
    const Vector2 way = {std::abs(contact.way().x), std::abs(contact.way().y)};
    const std::array axes = way.x > way.y ? std::array{Axis::X, Axis::Y} : std::array{Axis::Y, Axis::X};
    for (const Axis axis : axes) {
      if ((axis == Axis::X ? way.x : way.y) <= TAP_RADIUS) continue;
      for (const ObjectRef& scroller : contact.scrollers) {
        if (scroller && engine.scrolling().mayMove(*scroller, axis)) return scroller;
      }
    }
    return {};
  }

  void takeOver(Contact& contact, const ObjectRef& scroller) {
    const Vector2 way = contact.way();
    const Vector2 slack = {std::clamp(way.x, -TAP_RADIUS, TAP_RADIUS), std::clamp(way.y, -TAP_RADIUS, TAP_RADIUS)};
    contact.scroller = scroller;
    contact.isTap = false;
    Boxes inside;
    std::erase_if(contact.boxes, [&](const ObjectRef& box) {
      if (!box || !box->isInside(*scroller)) return false;
      inside.push_back(box);
      return true;
    });
    const Input cancel = as(contact.input, InputKind::PointerMove, InputState::Cancel);
    fireAll(inside, InputEnd, cancel);
    if (scroller) drag(*scroller, way - slack);
  }

  void drag(Object& scroller, Vector2 way) {  // its content stays under the finger
    if (const double scale = shownScale(scroller); scale > 0) engine.scrolling().drag(scroller, way * (1 / scale));
  }

  void end(const Input& last) {
    Contact contact = *find(last);
    std::erase_if(contacts,
                  [&](const Contact& other) { return other.input.id == last.id && other.input.kind == last.kind; });
    Input input = last;
    input.delta = last.position - contact.input.position;
    if (contact.scroller && last.state == InputState::End) drag(*contact.scroller, input.delta);
    contact.input = input;

    // What stands there now is meant, whatever the handlers below change.
    const Hit hit = hitTest(engine, input.position);
    const bool isTaken = hit.isTaken();
    const ObjectRef pressed = hit.stop && hit.stop == contact.target.get() ? contact.target : ObjectRef();
    // A mouse scrolls nothing: it may slide on what it has pressed.
    const bool maySlide = input.kind == InputKind::Mouse && pressed && isButton(pressed->kind());
    const bool isInPlace =
        contact.isTap && (contact.isNear() || maySlide) && !contact.isSelecting && input.state == InputState::End;
    const bool isTap = isInPlace && input.kind != InputKind::RightMouse;
    const ObjectRef target = isInPlace ? pressed : ObjectRef();
    const bool beginsRow = isTap && (editing.box() || !isCover(contact.target));  // who ends typing means that
    if (beginsRow) {
      tapped = contact;
      if (pressed) tapped->start = input.position;
    }
    if (tapped && (beginsRow || (contact.isRest && contact.isNear()))) tapped->since = engine.now();

    for (const ObjectRef& scroller : contact.scrollers) {
      if (scroller) engine.scrolling().letGo(*scroller);
    }
    engine.painter().invalidate();
    if (input.state == InputState::End) tellSwipe(contact);
    fireAll(contact.boxes, InputEnd, input);
    const ObjectRef edited = editing.box();
    if (isTap && edited && !(edited == target) && !contact.isDevices && !edited->get(ManualFocusRelease))
      editing.end(false, &input);
    if (target && target->kind() == Kind::TextBox) {
      tapText(*target, contact);
    } else if (isTap && target && isButton(target->kind())) {
      service.activate(*target, input);
    }
    if (contact.isSelecting && input.kind == InputKind::Touch) service.menuWanted.fireGuarded(input.position);
    if (!contact.isDevices) tell(input, isTaken);
    judgeHoverSoon();
  }

  // A finger's second tap takes a word; the menu comes with that, with a tap on what is selected or on the caret, and
  // with the right mouse button.
  void tapText(Object& box, const Contact& contact) {
    const auto [kind, position] = std::pair(contact.input.kind, contact.input.position);
    const bool isEdited = editing.box().get() == &box;
    const bool isSelected = isEdited && editing.isSelected(position);
    const bool isWord = isEdited && kind == InputKind::Touch && contact.presses > 1;
    if (isWord) {
      editing.point(position, contact.presses);
    } else if (!isSelected) {
      service.activate(box, contact.input);
    }
    if (isWord || isSelected || kind == InputKind::RightMouse) service.menuWanted.fireGuarded(position);
  }

  // What scrolls or selects that way is no swipe.
  void tellSwipe(const Contact& contact) {
    const auto [direction, length] = swipeOf(contact.way());
    const double time = engine.now() - contact.since;
    if (contact.input.kind != InputKind::Touch || contact.isSwipeTold || contact.isSelecting || length < SWIPE_WAY ||
        length < SWIPE_VELOCITY * time)
      return;
    const Axis axis = direction == Direction::Left || direction == Direction::Right ? Axis::X : Axis::Y;
    if (contact.scroller && engine.scrolling().mayMove(*contact.scroller, axis)) return;
    int touches = 1;
    for (Contact& other : contacts) {  // fingers that go the same way are one swipe
      if (other.input.kind != InputKind::Touch || swipeOf(other.way()).direction != direction || other.isNear())
        continue;
      other.isSwipeTold = true;
      ++touches;
    }
    fireAll(contact.boxes, Swiped, direction, touches);
    if (!contact.isDevices) service.swiped.fireGuarded(direction, touches);
  }

  void advance() {
    hasPressed = false;
    for (std::size_t i = 0; i < contacts.size(); ++i) {
      Contact& contact = contacts[i];
      if (contact.isLong || contact.hasMoved || !contact.isTap || engine.now() - contact.since < LONG_PRESS) continue;
      contact.isLong = true;
      // Where nobody waits for a long press, a slow one is a press.
      for (const ObjectRef& box : contact.boxes)
        contact.isTap = contact.isTap && !(box && box->hasListeners(LongPressed.id));
      fireAll(contact.boxes, LongPressed, Input(contact.input));
      if (contact.isTap && contact.isOnText() && contact.input.kind == InputKind::Touch) beginSelecting(contact, 2);
    }
  }

  // --- The pointer

  void hover(const Input& input) {
    const Boxes before = hovered;
    const bool isTaken = judgeHover(input);
    for (const ObjectRef& box : Boxes(hovered)) {
      if (box && contains(before, box)) box->fire(InputMove, input);
    }
    if (!isDevices(hoveredTarget)) tell(input, isTaken);
  }

  bool judgeHover(const Input& input) {
    const Hit hit = hitTest(engine, input.position);
    const bool isTaken = hit.isTaken();
    pointer = input;
    const auto isPulling = [](const Contact& contact) { return contact.bar && contact.bar->frame; };
    if (std::ranges::any_of(contacts, isPulling)) return isTaken;  // some bars are there only for who is over them
    const Boxes before = std::exchange(hovered, refs(hit.boxes));
    const ObjectRef target = hit.stop ? hit.stop->ref() : ObjectRef();
    if (!(std::exchange(hoveredTarget, target) == target)) engine.painter().invalidate();

    const Boxes now = hovered;
    for (const ObjectRef& box : before) {
      if (!box || contains(now, box)) continue;
      box->fire(InputEnd, as(input, InputKind::PointerMove, InputState::End));
      if (box) box->fire(PointerLeft);
    }
    for (const ObjectRef& box : now) {
      if (!box || contains(before, box)) continue;
      box->fire(PointerEntered);
      if (box) box->fire(InputStart, as(input, InputKind::PointerMove, InputState::Begin));
    }
    return isTaken;
  }

  void judgeHoverSoon() {  // what lies under a pointer that rests may change after a click or a turn of the wheel
    if (!pointer) return;
    engine.arrive([this] { judgeHover(*pointer); });
  }

  void turnWheel(const Input& input) {
    tapped.reset();  // whoever scrolls between two clicks means both
    const Hit hit = hitTest(engine, input.position);
    const bool isTaken = hit.isTaken();
    const Boxes boxes = refs(hit.boxes);
    fireAll(boxes, InputMove, input);
    tell(input, isTaken);
    const auto scrolls = [&](Vector2 notches) {
      return std::ranges::any_of(boxes, [&](const ObjectRef& box) {
        return box && box->kind() == Kind::ScrollingFrame && engine.scrolling().wheel(*box, notches);
      });
    };
    // What only moves sideways, with nothing around it that goes up and down, follows a mouse's one wheel.
    if (!scrolls(input.delta)) scrolls({input.delta.y, 0});
    judgeHoverSoon();
  }
};

InputService::InputService(Engine& engine) : _state(new State{*this, engine, Editing(engine)}) {}
InputService::~InputService() = default;

void InputService::queue(const Input& input) { _state->take(input); }
void InputService::queueText(std::string text) {
  _state->arrive([this, text = std::move(text)] {
    _state->tapped.reset();  // whoever types between two taps means both
    _state->editing.type(text);
  });
}
void InputService::queueComposing(std::string text) {
  _state->arrive([this, text = std::move(text)] { _state->editing.compose(text); });
}
void InputService::queueReturnKey() {
  _state->arrive([this] { _state->editing.pressReturnOnScreen(); });
}
void InputService::queueBack() {
  _state->arrive([this] {
    // At a desk, a box that took the focus by itself is nothing that one has to leave first.
    const bool isWaiting = _state->editing.isUntouched() && !isMobile(_state->engine.host().device.kind);
    if (_state->editing.box() && !isWaiting) return _state->editing.end();
    if (!takesBack || !takesBack()) back.fireGuarded();
  });
}
void InputService::queueStatusBarTap() {
  _state->arrive([this] { statusBarTapped.fireGuarded(); });
}

Vector2 InputService::stick(int gamepad, int side) const {
  const auto stick = _state->sticks.find({gamepad, side == 1 ? KeyCode::Thumbstick1 : KeyCode::Thumbstick2});
  return stick == _state->sticks.end() || !connected(gamepad) ? Vector2() : stick->second;
}

bool InputService::held(KeyCode code) const { return _state->held.contains(code); }

ObjectRef InputService::focusedBox() const { return _state->editing.box(); }
void InputService::focus(Object& box) { _state->editing.begin(box); }
void InputService::release() { _state->editing.end(); }
Editing& InputService::editing() { return _state->editing; }

bool InputService::isTinted(const Object& button) const {
  if (_state->hoveredTarget.get() == &button) return true;
  return std::any_of(_state->contacts.begin(), _state->contacts.end(), [&](const Contact& contact) {
    return contact.target.get() == &button && contact.isTap && contact.isNear();
  });
}

void InputService::activate(Object& object, const Input& input) {
  if (object.kind() == Kind::TextBox) return _state->editing.begin(object, &input);
  const std::string named = object.get(Command);
  _state->hasPressed = true;
  object.fire(Activated, input);
  if (!named.empty()) command.fireGuarded(named);
}

void InputService::objectLeft(Object& object) {
  if (_state->editing.box().get() == &object) _state->editing.end();
}

bool InputService::settle() { return _state->editing.settle(); }

void InputService::advance() { _state->advance(); }

double InputService::quietTime() const {
  return _state->contacts.empty() && _state->held.empty() ? _state->editing.untilBlink() : 0;
}

}  // namespace engine
