#include "widgets/grids/GridView.h"

#include <algorithm>
#include <cmath>

#include "base/Sorted.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "widgets/grids/addCell.h"

namespace widgets {

using namespace vuxel;

void GridView::init() {
  listen(engine::current().host().screen.viewport.changed, [this] { measure(); });
}

void GridView::didUpdate(const Props& previous, const GridViewState&) {
  if (props.itemSize != previous.itemSize || props.gap != previous.gap) measure();
}

void GridView::measure() {
  constexpr long MOST = 1'000'000;
  if (!_box) return;
  const Vector2 pitch = props.itemSize + props.gap;
  const double width = _box->get(SizeOnScreen).x, top = _box->get(PositionOnScreen).y;
  const double screen = engine::current().host().screen.viewport.get().y;
  const bool hasCells = pitch.x > 0 && pitch.y > 0;
  const auto whole = [&](double number) {
    return static_cast<std::size_t>(hasCells ? floorIndex(number, 0, MOST) : 0);
  };
  setState([&](GridViewState& now) {
    now = {.itemsPerRow = whole((width + props.gap.x) / pitch.x),
           .firstRow = whole(-top / pitch.y),
           .rows = whole(std::ceil(screen / pitch.y) + 1)};
  });
}

Element GridView::render() {
  const std::size_t perRow = state.itemsPerRow, window = state.rows * perRow;
  const std::size_t needed = perRow > 0 ? (props.count + perRow - 1) / perRow : 0;
  const std::size_t rows = std::min(needed, props.numberOfRowsToShow.value_or(needed));
  const double pitch = props.itemSize.y + props.gap.y;

  Children cells;
  const std::size_t first = state.firstRow * perRow;
  for (std::size_t i = first; i < std::min({props.count, rows * perRow, first + window}); ++i) {
    addCell(cells, i, props.renderItem(i));
  }
  const auto moved = [this] { measure(); };
  return Frame({Size = {WHOLE, std::max(static_cast<double>(rows) * pitch - props.gap.y, 0.0)}, Layout = Arrange::Grid,
                CellSize = {props.itemSize.x, props.itemSize.y}, CellGap = {props.gap.x, props.gap.y},
                HorizontalAlignment = Align::Center, PaddingTop = static_cast<double>(state.firstRow) * pitch,
                Ref = _box, changed(PositionOnScreen) = moved, changed(SizeOnScreen) = moved, props.attributes},
               std::move(cells));
}

}  // namespace widgets
