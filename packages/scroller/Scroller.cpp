#include "packages/scroller/Scroller.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/motion/Scroll.h"

namespace scroller {

using namespace vuxel;

namespace {

constexpr double HARDLY = 0.5;  // a pixel that rounding may take or give

bool isSame(double a, double b) { return std::abs(a - b) < HARDLY; }

double topOf(const Object& row, const Object& frame) {
  return row.get(PositionOnScreen).y - frame.get(PositionOnScreen).y + frame.get(CanvasPosition).y;
}

}  // namespace

Element Scroller::render() {
  const auto heed = [this] { follow(); };
  return ScrollingFrame(
      {Size = WHOLE, ScrollAxis = Axis::Y, FitCanvas = Axis::Y, Layout = Arrange::List, Gap = Length{0, props.padding},
       VerticalAlignment = props.focusIndex ? Align::Start : Align::End, Ref = _frame, changed(CanvasPosition) = heed,
       changed(CanvasExtent) = heed, changed(WindowSize) = heed, props.attributes},
      props.items);
}

void Scroller::didUpdate(const Props& previous, const NoState&) {
  follow();
  if (props.focusLock != previous.focusLock) focus();
}

void Scroller::follow() {
  if (!_frame) return;
  if (!_hasStarted && !_frame->children().empty()) {
    _hasStarted = true;
    focus();
  }
  const Sight now = look();
  const double position = positionFor(now);
  // An end that moves slowly is followed by each bit, or it gets away.
  const bool isInPlace = _seen.isAtNewest ? position == now.position : isSame(position, now.position);
  _seen = now;
  if (!isInPlace) _frame->set(CanvasPosition = Vector2{0, position});  // follows once more
  ask(_next, _seen.end - _seen.position, props.loadNext);
  ask(_previous, _seen.position, props.loadPrevious);
}

void Scroller::focus() {
  const std::vector<Object*>& rows = _frame->children();
  if (rows.empty()) return;
  engine::current().scrolling().stopInertia(*_frame);
  double position = _frame->get(CanvasExtent).y;
  if (props.focusIndex) {
    const int last = static_cast<int>(rows.size());
    const Object& row = *rows[static_cast<std::size_t>(std::clamp(*props.focusIndex, 1, last) - 1)];
    const double top = topOf(row, *_frame);
    const double least = top + row.get(SizeOnScreen).y - _frame->get(WindowSize).y;
    position = std::min(top, std::max(least, _frame->get(CanvasPosition).y));
  }
  _frame->set(CanvasPosition = Vector2{0, position});
}

void Scroller::ask(End& end, double distance, const Callback<void()>& load) {
  if (props.items.size() > end.size || distance > _seen.window) end.mayAsk = true;
  end.size = props.items.size();
  if (distance <= _seen.window && std::exchange(end.mayAsk, false)) load();
}

Scroller::Sight Scroller::look() const {
  Sight sight{.position = _frame->get(CanvasPosition).y, .window = _frame->get(WindowSize).y};
  sight.end = _frame->get(CanvasExtent).y - sight.window;
  sight.isAtNewest = props.focusIndex ? !props.loadPrevious && sight.position < HARDLY
                                      : !props.loadNext && sight.position > sight.end - HARDLY;
  const std::vector<Object*>& rows = _frame->children();
  const auto isAbove = [&](const Object* row) { return topOf(*row, *_frame) < sight.position + sight.window; };
  for (auto next = std::ranges::partition_point(rows, isAbove); next != rows.begin();) {
    const Object& row = **--next;
    const double top = topOf(row, *_frame);
    sight.rows.push_back({row.ref(), top});
    if (top < sight.position) break;
  }
  return sight;
}

double Scroller::positionFor(const Sight& now) const {
  const bool isCut = now.position == now.end && _seen.position > now.end;  // since the list has become shorter
  const double position = isCut ? _seen.position : now.position;
  if (_seen.isAtNewest) return props.focusIndex ? position : position + now.end - _seen.end;

  std::vector<double> ways;  // of what the reader sees, from the bottom
  for (const Row& row : _seen.rows) {
    if (row.object && row.object->parent()) ways.push_back(topOf(*row.object, *_frame) - row.top);
  }
  if (ways.empty()) return position;
  // One that has gone elsewhere alone does not take the reader along.
  const auto shared = std::ranges::adjacent_find(ways, isSame);
  return position + (shared == ways.end() ? ways.front() : *shared) + _seen.window - now.window;
}

}  // namespace scroller
