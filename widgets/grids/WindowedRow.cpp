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

Element WindowedRow::render() {
  const double pitch = props.itemSize.x + props.gap;
  Children items;
  for (std::size_t i = state.first; i < std::min(props.count, state.first + state.size); ++i) {
    const double left = props.margin + static_cast<double>(i) * pitch;
    addCell(items, i, props.renderItem(i), {Position = {left, 0}, Size = {props.itemSize.x, props.itemSize.y}});
  }
  const double length = static_cast<double>(props.count) * pitch - props.gap + 2 * props.margin;
  const auto moved = [this](Object& frame) { follow(frame); };
  return ScrollingFrame(
      {Size = {WHOLE, props.itemSize.y}, ScrollAxis = Axis::X, ScrollBarThickness = 0, Elastic = Pull::Always,
       CanvasSize = {std::max(length, 0.0), WHOLE}, changed(CanvasPosition) = moved, changed(SizeOnScreen) = moved},
      std::move(items));
}

}  // namespace widgets
