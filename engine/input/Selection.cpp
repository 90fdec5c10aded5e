#include "engine/input/Selection.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <optional>
#include <ranges>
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

constexpr Rect EVERYWHERE(-HUGE_VAL, -HUGE_VAL, HUGE_VAL, HUGE_VAL);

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
  std::vector<std::weak_ptr<const Area>> areas;  // in the order in which they came

  ObjectRef pressed;
  ObjectRef meant;                  // by a row of hasty presses
  std::optional<double> pressedAt;  // when A last went down or up; a push ends the row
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

  using Areas = std::vector<std::shared_ptr<const Area>>;
  static bool holds(const Area& area, const Object& box) {
    return box.isInside(*area.frame) || &box == area.frame.get();
  }

  static int layerOf(const Object& box) {
    const Object* const layer = box.above(Kind::ScreenLayer);
    return layer ? layer->get(DisplayOrder) : 0;
  }

  // Where the gamepad is: in the highest layer the newest area that holds no other, and those around it.
  Areas openAreas() const {
    Areas shown;
    for (const auto& kept : areas | std::views::reverse) {
      auto area = kept.lock();
      if (area && area->isOpen && area->frame && isShown(*area->frame)) shown.push_back(std::move(area));
    }
    std::ranges::stable_sort(shown, std::greater(), [](const auto& area) { return layerOf(*area->frame); });
    const auto innermost = std::ranges::find_if(shown, [&](const auto& area) {
      return std::ranges::none_of(shown, [&](const auto& other) { return other->frame->isInside(*area->frame); });
    });
    if (innermost == shown.end()) return {};
    const ObjectRef inside = (*innermost)->frame;
    std::erase_if(shown, [&](const auto& area) { return !holds(*area, *inside); });
    std::ranges::stable_sort(shown, [](const auto& a, const auto& b) { return a->frame->isInside(*b->frame); });
    return shown;
  }
  bool isClosed(const Object& frame) const {
    return std::ranges::any_of(areas, [&frame](const auto& kept) {
      const auto area = kept.lock();
      return area && !area->isOpen && area->frame.get() == &frame;
    });
  }
  static bool isKept(const std::shared_ptr<const Area>& area) { return area.use_count() > 1; }

  void tell(const Input& input) const {
    for (const auto& area : openAreas()) {
      if (isKept(area) && area->press && area->press(input)) return;
    }
  }

  // What of a frame's content can be reached: all of one that scrolls with the selection in it.
  Rect sightIn(const Object& frame, const Rect& sight) const {
    if (frame.kind() != Kind::ScrollingFrame) return sight;
    return selected && selected->isInside(frame) ? EVERYWHERE : cut(sight, rectOf(frame));
  }
  void collect(const Object& parent, const Rect& around, std::vector<Object*>& found) const {  // selectable boxes
    const Rect sight = sightIn(parent, around);
    if (sight.min.x >= sight.max.x || sight.min.y >= sight.max.y) return;
    for (Object* const box : shownChildren(parent)) {
      if (isClosed(*box)) continue;
      if (box->get(Selectable) && touches(rectOf(*box), sight)) found.push_back(box);
      collect(*box, sight, found);
    }
  }

  Rect screen() const {
    const Vector2 corner = engine.layouter().area().min;
    return {Vector2{} - corner, engine.host().screen.viewport.get() - corner};
  }

  void move(Direction direction) {
    const Areas open = openAreas();
    if (!selected) return leave(open.empty() ? nullptr : open.front(), direction);
    const auto inner = std::ranges::find_if(open, [this](const auto& area) { return holds(*area, *selected); });
    const std::shared_ptr<const Area> area = inner == open.end() ? nullptr : *inner;
    engine.layouter().update();
    const Rect place = rectOf(*selected);
    const ObjectRef link = selected->get(linkTowards(direction));
    if (link && (!area || holds(*area, *link))) {
      const ObjectRef linked = link->get(Selectable) ? link : service.nearestIn(*link, place);
      if (linked) return set(linked);
    }

    std::vector<Object*> candidates;
    if (area) collect(*area->frame, screen(), candidates);
    for (const Object* const layer : area ? std::vector<Object*>() : shownLayers(engine))
      collect(*layer, screen(), candidates);

    const Rect from = turned(place, direction);
    Object* nearest = nullptr;
    std::pair<bool, double> least;
    for (Object* const candidate : candidates) {
      if (candidate == selected.get()) continue;
      const auto way = wayBetween(from, turned(rectOf(*candidate), direction));
      if (!way || (nearest && *way >= least)) continue;
      nearest = candidate;
      least = *way;
    }
    nearest ? set(nearest->ref()) : leave(area, direction);
  }
  static void leave(const std::shared_ptr<const Area>& area, Direction direction) {
    if (area && area->leave) area->leave(direction);
  }

  void steer(std::optional<Direction> direction) {
    if (direction == held) return;
    held = direction;
    nextMove = engine.now() + FIRST_REPEAT;
    if (!direction) return;
    pressedAt.reset();
    move(*direction);
  }

  // Who presses A again and again in a hurry hasn't seen yet what the first press has selected.
  bool takes(const Input& input) {
    constexpr double HURRY = 0.3;
    const bool isBegin = input.state == InputState::Begin;
    const bool isInRow = pressedAt && engine.now() - *pressedAt < HURRY;
    if (isBegin || pressedAt) pressedAt = engine.now();
    if (isBegin && !isInRow) meant = selected;
    return !isBegin || selected == meant;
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

std::shared_ptr<void> Selection::add(Area area) {
  auto added = std::make_shared<Area>(std::move(area));
  std::erase_if(_state->areas, [](const auto& kept) { return kept.expired(); });
  _state->areas.push_back(added);
  return added;
}

bool Selection::canHave(const Object& box, const Object& frame) const {
  if (!box.get(Selectable) || !box.isInside(frame) || !isShown(box)) return false;
  for (const Object* around = &box; around != &frame; around = around->parent()) {
    if (_state->isClosed(*around)) return false;
  }
  return true;
}

ObjectRef Selection::nearestIn(const Object& frame, const Rect& place) const {
  constexpr double ACROSS_ROWS = 4;  // so much farther is another row
  _state->engine.layouter().update();
  std::vector<Object*> found;
  for (const Rect& sight : {_state->screen(), EVERYWHERE}) {
    if (found.empty()) _state->collect(frame, sight, found);
  }
  const auto way = [&place](const Object* box) {
    const Vector2 between = rectOf(*box).min - place.min;
    return std::hypot(between.x, ACROSS_ROWS * between.y);
  };
  const auto nearest = std::ranges::min_element(found, {}, way);
  return nearest == found.end() ? ObjectRef() : (*nearest)->ref();
}

void Selection::handle(const Input& input) {
  if (input.key == KeyCode::ButtonA && !_state->takes(input)) return;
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
  const ObjectRef before = _state->selected;
  if (before && !before->isLive()) _state->set({});
  const State::Areas open = _state->openAreas();
  if (!open.empty() && open.front()->keep) open.front()->keep();
  return _state->selected.get() != before.get();
}

}  // namespace engine
