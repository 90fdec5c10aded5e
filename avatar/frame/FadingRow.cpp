#include "avatar/frame/FadingRow.h"

namespace avatar {

using namespace vuxel;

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
  constexpr double FADE = 50;
  const auto fade = [this](Length side, double turn) {
    const Element picture =
        ImageLabel({Size = {props.height, FADE}, At = HALF, Rotation = turn,
                    Image = "kvrasset://textures/ui/UniApp/graphic/gradient_0_100.png", ImageColor = props.ground});
    return Frame({Size = {FADE, props.height}, At = {side, 0}}, {{"Picture", picture}});
  };
  const auto moved = [this](Object& row) { look(row); };
  const Element row = ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0, Elastic = Pull::Always,
       changed(CanvasPosition) = moved, changed(CanvasExtent) = moved, changed(WindowSize) = moved},
      {{"Entries", props.content}});
  return Frame({Size = {WHOLE, props.height}, BackgroundColor = props.ground, ClipsDescendants = true},
               {{"Row", row},
                {"Before", state.hasMoreBefore ? fade(0, 90) : nothing},
                {"After", state.hasMoreAfter ? fade(WHOLE, -90) : nothing}});
}

}  // namespace avatar
