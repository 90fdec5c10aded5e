#include "engine/input/Selection.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <optional>
#include <vector>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Reach.h"
#include "engine/painting/Painter.h"

namespace engine {

namespace {

constexpr double STICK_THRESHOLD = 0.5;
constexpr double FIRST_REPEAT = 0.4, NEXT_REPEATS = 0.12;
constexpr double STICK_SCROLLING = 1200;  // px/s with the stick pushed all the way

Rect rectOf(const Object& box) {
  const Vector2 position = positionOf(box);
  return {position, position + box.placement.size};
}

std::optional<Direction> directionOf(KeyCode button) {
  switch (button) {
    case KeyCode::DPadUp: return Direction::Up;
    case KeyCode::DPadDown: return Direction::Down;
    case KeyCode::DPadLeft: return Direction::Left;
    case KeyCode::DPadRight: return Direction::Right;
    default: return std::nullopt;
  }
}
std::optional<Direction> directionOf(Vector2 stick) {  // y points up
  if (std::max(std::abs(stick.x), std::abs(stick.y)) <= STICK_THRESHOLD) return std::nullopt;
  if (std::abs(stick.x) > std::abs(stick.y)) return stick.x < 0 ? Direction::Left : Direction::Right;
  return stick.y < 0 ? Direction::Down : Direction::Up;
}

Attribute<ObjectRef> linkTowards(Direction direction) {
  switch (direction) {
    case Direction::Up: return {SelectUp.id};
    case Direction::Down: return {SelectDown.id};
    case Direction::Left: return {SelectLeft.id};
    case Direction::Right: return {SelectRight.id};
  }
  return {SelectRight.id};
}

// The same rectangle turned so that `direction` points to the right.
Rect turned(const Rect& rect, Direction direction) {
  switch (direction) {
    case Direction::Up: return {-rect.max.y, rect.min.x, -rect.min.y, rect.max.x};
    case Direction::Down: return {rect.min.y, rect.min.x, rect.max.y, rect.max.x};
    case Direction::Left: return {-rect.max.x, rect.min.y, -rect.min.x, rect.max.y};
    case Direction::Right: return rect;
  }
  return rect;
}

// How far a move to the right would go; the first number says whether it leaves the row. None: not on that side.
std::optional<std::pair<bool, double>> wayBetween(const Rect& from, const Rect& to) {
  constexpr double TOLERANCE = 1;
  if (to.min.x < from.max.x - TOLERANCE) return std::nullopt;
  const double across = std::max({to.min.y - from.max.y, from.min.y - to.max.y, 0.0});
  const bool leavesRow = to.min.y >= from.max.y || to.max.y <= from.min.y;
  const double offset = std::abs((to.min.y + to.max.y) - (from.min.y + from.max.y)) / 2;
  return std::pair(leavesRow, std::hypot(to.min.x - from.max.x, across) + offset * 1e-3);  // level ones win a tie
}

bool touches(const Rect& a, const Rect& b) {
  return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

}  // namespace

struct Selection::State {
  Selection& service;
  Engine& engine;
  ObjectRef selected;
  std::deque<std::pair<ObjectRef, ObjectRef>> changes;  // not told yet
  bool isTelling = false;
  struct Group {
    ObjectRef frame;
    std::function<void(Direction)> leave;
  };
  std::map<std::string, Group> groups;
  struct Listener {
    ObjectRef frame;
    std::function<bool(const Input&)> press;
  };
  std::vector<std::weak_ptr<Listener>> listeners;  // while somebody keeps them

  ObjectRef pressed;
  std::optional<Direction> held;
  double nextMove = 0;
  Vector2 rightStick;

  void set(const ObjectRef& object) {
    if (selected.get() == object.get()) return;
    changes.emplace_back(selected, object);
    selected = object;
    engine.painter().invalidate();
    if (isTelling) return;
    isTelling = true;
    while (!changes.empty()) {
      const auto [before, now] = changes.front();
      changes.pop_front();
      if (before) before->fire(LostSelection);
      if (now) now->fire(GainedSelection);
      service.changed.fireGuarded();
    }
    isTelling = false;
  }

  const Group* innermostGroup() const {
    for (const Object* frame = selected.get(); frame; frame = frame->parent()) {
      for (const auto& [name, group] : groups) {
        if (group.frame.get() == frame) return &group;
      }
    }
    return nullptr;
  }

  static int depthOf(const Object* box) {
    int depth = 0;
    for (; box; box = box->parent()) ++depth;
    return depth;
  }
  void tell(const Input& input) const {
    std::vector<std::shared_ptr<Listener>> hearing;
    for (const auto& listener : listeners) {
      if (auto one = listener.lock()) hearing.push_back(std::move(one));
    }
    std::stable_sort(hearing.begin(), hearing.end(), [](const auto& a, const auto& b) {
      return depthOf(a->frame.get()) > depthOf(b->frame.get());
    });
    std::vector<std::weak_ptr<Listener>> there(hearing.begin(), hearing.end());
    hearing.clear();
    for (const auto& listener : there) {
      const auto one = listener.lock();
      if (one && one->press(input)) return;
    }
  }

  // The shown selectable boxes; one that is wholly outside the screen only if it can be scrolled there.
  void collect(const Object& parent, const Rect& screen, bool isScrolled, std::vector<Object*>& found) const {
    for (Object* const box : shownChildren(parent)) {
      if (box->get(Selectable) && (isScrolled || touches(rectOf(*box), screen))) found.push_back(box);
      collect(*box, screen, isScrolled || box->kind() == Kind::ScrollingFrame, found);
    }
  }

  void move(Direction direction) {
    if (!selected) return;
    const Group* const inner = innermostGroup();
    const ObjectRef keptGroup = inner ? inner->frame : ObjectRef();
    const Object* const group = keptGroup.get();
    const auto leave = inner ? inner->leave : nullptr;
    const auto isAllowed = [group](const Object& object) {
      return !group || &object == group || object.isInside(*group);
    };
    const ObjectRef link = selected->get(linkTowards(direction));
    if (link && isAllowed(*link)) return set(link);

    engine.layouter().update();
    const Vector2 corner = engine.layouter().area().min;
    const Rect screen(Vector2{} - corner, engine.host().screen.viewport.get() - corner);
    std::vector<Object*> candidates;
    for (const Object* const layer : shownLayers(engine)) collect(*layer, screen, false, candidates);

    const Rect from = turned(rectOf(*selected), direction);
    Object* nearest = nullptr;
    std::pair<bool, double> least;
    for (Object* const candidate : candidates) {
      if (candidate == selected.get() || !isAllowed(*candidate)) continue;
      const auto way = wayBetween(from, turned(rectOf(*candidate), direction));
      if (!way || (nearest && *way >= least)) continue;
      nearest = candidate;
      least = *way;
    }
    if (nearest) return set(nearest->ref());
    if (leave) leave(direction);
  }

  void steer(std::optional<Direction> direction) {
    if (direction == held) return;
    held = direction;
    nextMove = engine.now() + FIRST_REPEAT;
    if (direction) move(*direction);
  }

  void pressButton(const Input& input) {
    const bool isDown = input.state == InputState::Begin;
    if (const auto direction = directionOf(input.key)) {
      if (isDown || direction == held) steer(isDown ? direction : std::nullopt);
    } else if (input.key == KeyCode::ButtonA) {
      const ObjectRef before = std::exchange(pressed, isDown ? selected : ObjectRef());
      if (isDown && pressed) pressed->fire(InputStart, input);
      if (before) before->fire(InputEnd, input);
      if (input.state == InputState::End && before && before == selected) engine.input().activate(*before, input);
    }
  }

  void scroll(double dt) {
    if (!selected || selected->kind() != Kind::ScrollingFrame || !selected->get(ScrollingEnabled)) return;
    if (std::hypot(rightStick.x, rightStick.y) <= STICK_THRESHOLD) return;
    const Vector2 way = {rightStick.x * STICK_SCROLLING * dt, -rightStick.y * STICK_SCROLLING * dt};
    selected->set(CanvasPosition = selected->get(CanvasPosition) + way);
  }
};

Selection::Selection(Engine& engine) : _state(new State{*this, engine}) {}
Selection::~Selection() = default;

ObjectRef Selection::get() const { return _state->selected; }
void Selection::set(ObjectRef object) { _state->set(object); }

void Selection::group(const std::string& name, ObjectRef frame, std::function<void(Direction)> leave) {
  _state->groups[name] = {std::move(frame), std::move(leave)};
}
std::shared_ptr<void> Selection::listen(ObjectRef frame, std::function<bool(const Input&)> press) {
  auto listener = std::make_shared<State::Listener>(State::Listener{std::move(frame), std::move(press)});
  std::erase_if(_state->listeners, [](const auto& one) { return one.expired(); });
  _state->listeners.push_back(listener);
  return listener;
}
ObjectRef Selection::nearestIn(const Object& frame, const Rect& place) const {
  _state->engine.layouter().update();
  std::vector<Object*> found;
  _state->collect(frame, {}, true, found);
  Object* nearest = nullptr;
  double least = 0;
  for (Object* const box : found) {
    const Rect rect = rectOf(*box);
    const double way = std::hypot(rect.min.x - place.min.x, 4 * (rect.min.y - place.min.y));
    if (nearest && way >= least) continue;
    nearest = box;
    least = way;
  }
  return nearest ? nearest->ref() : ObjectRef();
}
void Selection::ungroup(const std::string& name) { _state->groups.erase(name); }

void Selection::handle(const Input& input) {
  _state->tell(input);
  if (input.kind == InputKind::GamepadButton) {
    _state->pressButton(input);
  } else if (input.key == KeyCode::Thumbstick1) {
    _state->steer(directionOf(input.position));
  } else if (input.key == KeyCode::Thumbstick2) {
    _state->rightStick = input.position;
  }
}

void Selection::objectLeft(Object& object) {
  if (_state->selected.get() == &object) _state->set({});
}

void Selection::advance(double dt) {
  if (_state->held && _state->engine.now() >= _state->nextMove) {
    _state->nextMove += NEXT_REPEATS;
    _state->move(*_state->held);
  }
  _state->scroll(dt);
}

bool Selection::settle() {
  if (!_state->selected || _state->selected->isLive()) return false;
  _state->set({});
  return true;
}

}  // namespace engine
