#include "widgets/grids/WindowedRow.h"

#include <algorithm>
#include <cmath>

#include "base/Sorted.h"
#include "widgets/grids/addCell.h"

namespace widgets {

using namespace vuxel;

void WindowedRow::follow(const Object& frame) {
  constexpr double NEAR = 1000;
  constexpr long MOST = 1'000'000;
  const double pitch = props.itemSize.x + props.gap;
  const double width = frame.get(SizeOnScreen).x, left = frame.get(CanvasPosition).x;
  if (pitch <= 0 || width <= 0) return;
  setState([&](WindowedRowState& now) {  // one more on either side
    now.first = static_cast<std::size_t>(floorIndex((left - props.margin) / pitch - 1, 0, MOST));
    now.size = static_cast<std::size_t>(floorIndex(std::ceil(width / pitch) + 3, 0, MOST));
  });
  const double length = static_cast<double>(props.count) * pitch;
  if (left > length - width - NEAR) props.onNearEnd();
}

void WindowedRow::didUpdate(const Props& previous, const WindowedRowState&) {
  const double pitch = props.itemSize.x + props.gap, position = _frame->get(CanvasPosition).x;
  const double width = _frame->get(SizeOnScreen).x;
  if (props == previous || position <= 0) return;  // whoever is at the start sees what is new
  std::map<long, int> moves;                       // by so many places, of how many that are seen
  for (const auto& [key, place] : _before) {
    const double left = props.margin + static_cast<double>(place) * pitch - position;
    const auto now = _places.find(key);
    if (now != _places.end() && left >= 0 && left < width) ++moves[now->second - place];
  }
  const auto most = std::ranges::max_element(moves, {}, &std::pair<const long, int>::second);
  if (most == moves.end() || most->first == 0) return;
  _frame->set(CanvasPosition = {position + static_cast<double>(most->first) * pitch, 0});
}

Element WindowedRow::render() {
  const double pitch = props.itemSize.x + props.gap;
  Children items;
  for (std::size_t i = state.first; i < std::min(props.count, state.first + state.size); ++i) {
    const double left = props.margin + static_cast<double>(i) * pitch;
    addCell(items, i, props.renderItem(i), {Position = {left, 0}, Size = {props.itemSize.x, props.itemSize.y}});
    _places.emplace(items.back().key, i);
  }
  const double length = static_cast<double>(props.count) * pitch - props.gap + 2 * props.margin;
  const auto moved = [this](Object& frame) { follow(frame); };
  return ScrollingFrame({Ref = _frame, Size = {WHOLE, props.itemSize.y}, ScrollAxis = Axis::X, ScrollBarThickness = 0,
                         Elastic = Pull::Always, CanvasSize = {std::max(length, 0.0), WHOLE},
                         changed(CanvasPosition) = moved, changed(SizeOnScreen) = moved},
                        std::move(items));
}

}  // namespace widgets
