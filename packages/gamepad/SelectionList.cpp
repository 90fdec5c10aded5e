#include "packages/gamepad/SelectionList.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"
#include "packages/vello/Animated.h"

namespace gamepad {

using namespace vuxel;

namespace {

constexpr vello::Spring GLIDE{5.3};

engine::Selection& selection() { return engine::current().selection(); }

struct GrowingCellProps {
  int index = 0;
  Vector2 place, shift;  // on the canvas, and how far it makes room for the selected one
  Vector2 size, selectedSize;
  bool isSelected = false, isBehind = false;
  ObjectRef selected = {};
  Element item = {};
  bool operator==(const GrowingCellProps&) const = default;
};

// A cell of a list whose selected one is larger. All of them stand in the middle of their line.
class GrowingCell : public Component<GrowingCellProps> {
  Element render() override {
    const auto [place, shift, small, large] = std::tuple(props.place, props.shift, props.size, props.selectedSize);
    const auto sizeAt = [small, large](double growth) { return small + (large - small) * growth; };
    const Vector2 line{shift.x == 0 ? std::max(small.x, large.x) : 0, shift.y == 0 ? std::max(small.y, large.y) : 0};
    const auto middle = [line, sizeAt](double growth) {
      const Vector2 rest = line - sizeAt(growth);
      return Length2(line.x == 0 ? 0 : rest.x / 2, line.y == 0 ? 0 : rest.y / 2);
    };
    const auto& growth = _growth.to(props.isSelected ? 1 : 0);
    return Frame(
        {LayoutOrder = props.index, Position = _shift.to(props.isBehind ? 1 : 0).map([place, shift](double way) {
           return Length2((place + shift * way).x, (place + shift * way).y);
         })},
        {{"Cell", Frame({Ref = props.selected, Position = growth.map(middle),
                         Size = growth.map([sizeAt](double now) { return Length2(sizeAt(now).x, sizeAt(now).y); })},
                        {{"Item", props.item}})}});
  }
  vello::Animated _growth{GLIDE}, _shift{GLIDE};
};

}  // namespace

void SelectionList::init() {
  setState(&SelectionListState::selected, std::clamp(props.start, 0, std::max(props.count - 1, 0)));
  listen(selection().changed, [this] { selectionChanged(); });
}

Vector2 SelectionList::turned(double along, double across) const {
  return props.direction == Axis::X ? Vector2{along, across} : Vector2{across, along};
}

int SelectionList::across() const {
  if (props.across > 0) return props.across;
  const Vector2 room = state.window - props.padding + props.gap, each = props.cell + props.gap;
  return std::max(1, static_cast<int>(props.direction == Axis::X ? room.y / each.y : room.x / each.x));
}

double SelectionList::growth() const {
  return props.selectedCell == Vector2() || !props.isGrown ? 0 : along(props.selectedCell) - along(props.cell);
}

double SelectionList::placeOf(int line) const {
  return along(props.padding) + line * step() + (line > lineOf(state.selected) ? growth() : 0);
}

double SelectionList::length() const {
  const int last = lineOf(std::max(props.count - 1, 0));
  const double end =
      placeOf(last) + along(props.cell) + along(props.padding) + (last == lineOf(state.selected) ? growth() : 0);
  const double leading = last * step() + along(state.window);  // with the last line first
  return props.follow == Follow::Lead ? std::max(end, leading) : end;
}

double SelectionList::restFor(int index) const {
  const double window = along(state.window);
  const double start = along(props.padding) + lineOf(index) * step();
  const double end = start + along(props.cell) + growth();
  const auto within = [&](double before, double behind) {
    return start - _goal < before ? start - before : _goal + window - end < behind ? end + behind - window : _goal;
  };
  const auto inMiddle = [&] {
    const int line = lineOf(index);
    const int middle = static_cast<int>((_goal + window / 2) / step());
    const int allowed = std::max(0, (static_cast<int>(window / step()) - 1) / 2);
    if (std::abs(line - middle) <= allowed) return _goal;
    return (line + (line > middle ? -allowed : allowed) + 0.5) * step() - window / 2;
  };
  const double half = along(props.gap) + along(props.cell) / 2;
  const double place = props.follow == Follow::Margins  ? within(props.margins.x, props.margins.y)
                       : props.follow == Follow::Ahead  ? within(half, half)
                       : props.follow == Follow::Middle ? inMiddle()
                                                        : lineOf(index) * step();
  return std::clamp(place, 0.0, std::max(0.0, length() - window));
}

Element SelectionList::render() {
  Children cells;
  for (int index = state.first; index < std::min(state.end, props.count); ++index) {
    const Child child = props.item(index);
    cells.push_back({child.key, cellOf(index, child.element)});
  }
  const Length2 canvas = props.direction == Axis::X ? Length2(0, length(), 1, 0) : Length2(1, 0, 0, length());
  return ScrollingFrame({Size = WHOLE, ScrollAxis = props.direction, ScrollingEnabled = false, ScrollBarThickness = 0,
                         CanvasSize = canvas, CanvasPosition = _position, changed(WindowSize) = [this] { measure(); },
                         props.attributes, Ref = _frame},
                        std::move(cells));
}

Element SelectionList::cellOf(int index, const Element& item) const {
  const bool isSelected = index == state.selected;
  const ObjectRef slot = isSelected ? props.selected : ObjectRef();
  const double across =
      index % this->across() * (props.direction == Axis::X ? props.cell.y + props.gap.y : props.cell.x + props.gap.x);
  const Vector2 place = props.padding + turned(lineOf(index) * step(), across);
  if (props.selectedCell != Vector2()) {
    return make<GrowingCell>({.index = index,
                              .place = place,
                              .shift = turned(along(props.selectedCell) - along(props.cell), 0),
                              .size = props.cell,
                              .selectedSize = props.selectedCell,
                              .isSelected = isSelected && props.isGrown,
                              .isBehind = lineOf(index) > lineOf(state.selected) && props.isGrown,
                              .selected = slot,
                              .item = item});
  }
  return Frame({LayoutOrder = index, Position = {place.x, place.y}, Size = {props.cell.x, props.cell.y}, Ref = slot},
               {{"Item", item}});
}

void SelectionList::didUpdate(const Props& previous, const SelectionListState& before) {
  if (state.selected == before.selected) followItem();
  if (props.count != previous.count && state.selected >= props.count) select(std::max(props.count - 1, 0));
  if (props.start != previous.start) {
    _takesSelection = _wasEntered;
    select(std::clamp(props.start, 0, std::max(props.count - 1, 0)));
  }
  selectionChanged();  // its cell may have another place
  holdAtEnds();
  takeSelection();
  scrollTo(restFor(state.selected), false);
  makeCells();
  if (props.count != previous.count) askForMore();
  _item = keyOf(state.selected);
}

std::string SelectionList::keyOf(int index) const { return index < props.count ? props.item(index).key : ""; }

void SelectionList::followItem() {
  if (keyOf(state.selected) == _item) return;
  if (state.selected == 0 && !props.isGrown) return;  // nobody has chosen it
  int index = 0;
  while (index < props.count && keyOf(index) != _item) ++index;
  if (index == props.count) return;
  _takesSelection = _wasEntered;
  select(index);
}

void SelectionList::measure() {
  if (!_frame) return;
  const Vector2 window = _frame->get(WindowSize);
  if (window == state.window || along(window) <= 0) return;
  setState(&SelectionListState::window, window);
  scrollTo(restFor(state.selected), true);
  makeCells();
  askForMore();
}

void SelectionList::selectionChanged() {
  const ObjectRef box = selection().get();
  int entered = -1;
  if (box && _frame && box->isInside(*_frame)) {
    const Object* cell = box.get();
    while (cell->parent() != _frame.get()) cell = cell->parent();
    entered = cell->get(LayoutOrder);
  }
  const int before = std::exchange(_entered, entered);
  if (before == entered || entered < 0) return;
  if ((props.remembers || _takesSelection) && before < 0 && entered != state.selected) {
    const bool isComing = std::exchange(_takesSelection, true);  // the selected cell
    takeSelection();
    if (isComing || !_takesSelection) return;
  }
  _takesSelection = false;
  select(entered);
  holdAtEnds();
  askForMore();
  props.onSelect(entered);
}

// Whoever pushes on at the end of a row stays there: another row may reach farther.
void SelectionList::holdAtEnds() const {
  const ObjectRef box = selection().get();
  if (props.direction != Axis::X || _entered < 0 || !box) return;
  box->set(SelectLeft = lineOf(_entered) == 0 ? box : ObjectRef());
  box->set(SelectRight = lineOf(_entered) == lineOf(props.count - 1) ? box : ObjectRef());
}

void SelectionList::select(int index) {
  if (index == state.selected) return;
  setState(&SelectionListState::selected, index);
  scrollTo(restFor(index), false);
  makeCells();
}

void SelectionList::takeSelection() {
  if (!_takesSelection || !_frame) return;
  const auto& cells = _frame->children();
  const auto cell = std::ranges::find(cells, state.selected, [](const Object* one) { return one->get(LayoutOrder); });
  const ObjectRef box = cell == cells.end() ? ObjectRef() : selection().nearestIn(**cell, {});
  if (!box) return;
  _takesSelection = false;
  selection().set(box);
}

// What is far away is not passed on the way: only the last window of it.
void SelectionList::scrollTo(double place, bool isAtOnce) {
  if (place == _goal && !isAtOnce) return;
  _goal = place;
  const double farthest = isAtOnce ? 0 : along(state.window);
  const double now = _motor.value();
  const double from = std::clamp(now, place - farthest, place + farthest);
  if (from != now) {
    _motor.reset(from);
    _position.set(turned(from, 0));
  }
  if (!isAtOnce) _motor.setGoal(place, GLIDE);
}

// All that is in sight until the canvas rests, and a line on both sides, to which the selection can go.
void SelectionList::makeCells() {
  if (along(state.window) <= 0) return;
  const double now = _motor.value() - along(props.padding), goal = _goal - along(props.padding);
  const double before = std::min(now, goal) - std::max(0.0, growth()),
               behind = std::max(now, goal) + along(state.window);
  const int first = std::max(0, static_cast<int>(std::floor(before / step())) - 1) * across();
  const int end = std::min(props.count, (static_cast<int>(std::floor(behind / step())) + 2) * across());
  if (first == state.first && end == state.end) return;
  setState([&](SelectionListState& next) { next.first = first, next.end = end; });
}

void SelectionList::askForMore() {
  const double seen = _goal + along(state.window) - along(props.padding);
  const int end = (static_cast<int>(seen / step()) + 1) * across();
  if (along(state.window) > 0 && props.count - end <= props.ahead) props.loadNext();
}

}  // namespace gamepad
