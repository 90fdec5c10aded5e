#include "avatar/frame/FadingRow.h"

#include <algorithm>

#include "engine/motion/Tween.h"

namespace avatar {

using namespace vuxel;

void FadingRow::didUpdate(const Props& previous, const FadingRowState&) {
  constexpr double SECONDS = 0.25;
  if (props.left != previous.left || props.width != previous.width) reveal(SECONDS);
}

void FadingRow::reveal(double seconds) {
  const double window = _row->get(WindowSize).x, now = _row->get(CanvasPosition).x;
  if (window <= 0 || props.width <= 0) return;
  const double end = std::max(_row->get(CanvasExtent).x - window, 0.0);
  const double least = std::min(props.left + props.width + props.fade - window, end),
               most = std::max(props.left - props.fade, 0.0);
  const double goal = std::min(std::max(now, least), most);
  if (goal != now) tween(_row, {CanvasPosition = Vector2(goal, 0)}, seconds);
}

void FadingRow::look(const Object& row) {
  constexpr double LEAST = 20;
  const double before = row.get(CanvasPosition).x;
  const double after = row.get(CanvasExtent).x - row.get(WindowSize).x - before;
  setState([&](FadingRowState& now) {
    const bool scrolls = before + after > 0;
    now = {.hasMoreBefore = scrolls && before > LEAST, .hasMoreAfter = scrolls && after > LEAST};
  });
}

Element FadingRow::render() {
  const auto fade = [this](Length side, double turn) {
    const Element picture =
        ImageLabel({Size = {props.height, props.fade}, At = HALF, Rotation = turn,
                    Image = "kvrasset://textures/ui/UniApp/graphic/gradient_0_100.png", ImageColor = props.ground});
    return Frame({Size = {props.fade, props.height}, At = {side, 0}}, {{"Picture", picture}});
  };
  const auto moved = [this](Object& row) { look(row); };
  const auto measured = [this](Object& row) {
    reveal(0);
    look(row);
  };
  const Element row = ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0, Elastic = Pull::Always,
       changed(CanvasPosition) = moved, changed(CanvasExtent) = measured, changed(WindowSize) = measured, Ref = _row},
      {{"Entries", props.content}});
  return Frame({Size = {WHOLE, props.height}, BackgroundColor = props.ground, ClipsDescendants = true},
               {{"Row", row},
                {"Before", state.hasMoreBefore ? fade(0, 90) : nothing},
                {"After", state.hasMoreAfter ? fade(WHOLE, -90) : nothing}});
}

}  // namespace avatar
