#include "engine/layout/ScrollBar.h"

#include <algorithm>

#include "engine/Object.h"

namespace engine {

std::optional<ScrollBar> scrollBarOf(const Object& frame, Axis axis) {
  const double thickness = frame.get(ScrollBarThickness);
  const bool isClear = frame.get(ScrollBarTransparency) >= 1 || frame.get(ScrollBarColor).transparency >= 1;
  if (thickness <= 0 || isClear || !frame.get(ScrollingEnabled) || !has(frame.get(ScrollAxis), axis))
    return std::nullopt;
  const bool isAcross = axis == Axis::X;
  const auto along = [isAcross](Vector2 vector) { return isAcross ? vector.x : vector.y; };
  const double window = along(frame.placement.window), canvas = along(frame.placement.canvas), end = canvas - window;
  if (window <= 0 || end <= 0) return std::nullopt;
  const double length = std::max(window * window / canvas, std::min(window, 2 * thickness));
  const double room = window - length, from = std::clamp(along(frame.get(CanvasPosition)) / end, 0.0, 1.0) * room;
  const Vector2 size = frame.placement.size;
  const Rect place = isAcross ? Rect(from, size.y - thickness, from + length, size.y)
                              : Rect(size.x - thickness, from, size.x, from + length);
  return ScrollBar{place, end, room > 0 ? end / room : 0};
}

}  // namespace engine
