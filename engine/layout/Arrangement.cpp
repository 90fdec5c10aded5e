/*
 * Places the boxes of a list, a grid or a table in a room by arithmetic on the spans it is given.
 * Each function first works out the extent of the content, then aligns it in the room, which
 * `grown` enlarges on a growing axis, and writes the offsets into the boxes. A list expects sizes
 * that have been measured, a grid overwrites them, and a table stretches them to its columns and
 * rows.
 */
#include "engine/layout/Arrangement.h"

#include <algorithm>
#include <cmath>

#include "engine/Object.h"

namespace engine {
namespace {

// The axis on which boxes follow each other, and the other one. Without a FillDirection it is the usual one of the
// layout.
struct Flow {
  // Pointers to members let one formula serve both directions: with Axis::X, `size.*along` is
  // `size.x` and `size.*across` is `size.y`.
  double Vector2::*along;
  double Vector2::*across;
  Axis axis;

  Flow(const Object& parent, Axis initial) {
    const Axis chosen = parent.get(FillDirection);
    axis = chosen == Axis::None ? initial : chosen;
    along = axis == Axis::X ? &Vector2::x : &Vector2::y;
    across = axis == Axis::X ? &Vector2::y : &Vector2::x;
  }
};

struct Alignment {
  Align x, y;
  explicit Alignment(const Object& parent) : x(parent.get(HorizontalAlignment)), y(parent.get(VerticalAlignment)) {}
  // The free room may be negative: centred content of 120 in a room of 100 begins at -10.
  Vector2 offset(Vector2 room, Vector2 content) const {
    return {aligned(x, room.x - content.x), aligned(y, room.y - content.y)};
  }
};

// Content of 300 turns a room of 200 into 300 on a growing axis; on a fixed one the room stays 200
// and the content overhangs.
Vector2 grown(const Room& room, Vector2 content) { return onAxes(room.growing, larger(room.size, content), room.size); }

}  // namespace

Vector2 arrangeList(const Object& parent, const Room& room, std::span<Placed> boxes) {
  // Also keeps `boxes.size() - 1` below from wrapping around at zero.
  if (boxes.empty()) return {};
  const Flow direction(parent, Axis::Y);
  const double gap = parent.get(Gap).of(room.size.*direction.along);

  Vector2 content;
  for (const Placed& box : boxes) {
    content.*direction.along += box.size.*direction.along;
    content.*direction.across = std::max(content.*direction.across, box.size.*direction.across);
  }
  content.*direction.along += gap * static_cast<double>(boxes.size() - 1);

  const Alignment alignment(parent);
  const Vector2 whole = grown(room, content);
  // Boxes of 20, 30 and 10 with a gap of 5 take 70. Centred in 100 they begin at 15, 40 and 75.
  double next = alignment.offset(whole, content).*direction.along;
  for (Placed& box : boxes) {
    // Across the flow each box is aligned by its own size; the part along it is replaced at once
    // by the running position.
    box.offset = alignment.offset(whole, box.size);
    box.offset.*direction.along = next;
    next += box.size.*direction.along + gap;
  }
  return content;
}

Vector2 arrangeGrid(const Object& parent, const Room& room, std::span<Placed> boxes) {
  if (boxes.empty()) return {};
  const Flow direction(parent, Axis::X);
  const Vector2 cell = parent.get(CellSize).of(room.size);
  const Vector2 gap = parent.get(CellGap).of(room.size);

  const auto count = static_cast<double>(boxes.size());
  double perLine = parent.get(CellsPerLine);
  if (perLine <= 0) {
    constexpr double ROUNDING = 1e-6;  // three thirds of a width fill it
    const double step = cell.*direction.along + gap.*direction.along;
    const double length = room.size.*direction.along;
    // A step of zero can't be divided by, and a growing axis without a length sets no limit, so
    // all cells go on one line.
    const bool isEndless = step <= 0 || (has(room.growing, direction.axis) && length <= 0);
    // The last cell needs no gap after it, hence the extra gap: a length of 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. A cell wider than the room still gets a line.
    perLine = isEndless ? count : std::max(1.0, std::floor((length + gap.*direction.along) / step + ROUNDING));
  }
  // Keeps the extent from counting cells that do not exist.
  perLine = std::min(perLine, count);
  const double lines = std::ceil(count / perLine);

  const auto extent = [&](double Vector2::*side, double cells) { return cells * cell.*side + (cells - 1) * gap.*side; };
  Vector2 content;
  content.*direction.along = extent(direction.along, perLine);
  content.*direction.across = extent(direction.across, lines);

  const Alignment alignment(parent);
  const Vector2 whole = grown(room, content);
  for (std::size_t i = 0; i < boxes.size(); ++i) {
    const double line = std::floor(static_cast<double>(i) / perLine);
    const double place = static_cast<double>(i) - line * perLine;
    Vector2 lineContent = content;
    // The last line may be shorter and is aligned by itself. Of 7 cells, 3 per line, the last
    // stands alone: centred in a room of 320 with cells of 100, it begins at 110.
    lineContent.*direction.along = extent(direction.along, std::min(perLine, count - line * perLine));
    Vector2 offset = alignment.offset(whole, lineContent);
    offset.*direction.along += place * (cell.*direction.along + gap.*direction.along);
    offset.*direction.across += line * (cell.*direction.across + gap.*direction.across);
    boxes[i].size = cell;
    boxes[i].offset = offset;
  }
  return content;
}

Vector2 arrangeTable(const Object& parent, const Room& room, std::span<Row> rows) {
  if (rows.empty()) return {};
  const Flow direction(parent, Axis::Y);  // rows follow each other along it, their cells across it

  std::vector<double> columns;
  std::vector<double> heights;
  for (const Row& row : rows) {
    // Rows may differ in their number of cells; a new column begins with length 0.
    columns.resize(std::max(columns.size(), row.cells.size()));
    double height = 0;
    for (std::size_t i = 0; i < row.cells.size(); ++i) {
      columns[i] = std::max(columns[i], row.cells[i].size.*direction.across);
      height = std::max(height, row.cells[i].size.*direction.along);
    }
    heights.push_back(height);
  }

  // Spreads spare room evenly and never shrinks: columns of 40 and 60 in 160 become 70 and 90,
  // while in 80 they stay and take 100.
  const auto share = [](std::vector<double>& lengths, double whole) {
    double taken = 0;
    for (const double length : lengths) taken += length;
    if (lengths.empty() || whole <= taken) return taken;
    for (double& length : lengths) length += (whole - taken) / static_cast<double>(lengths.size());
    return whole;
  };
  Vector2 content;
  content.*direction.across = share(columns, room.size.*direction.across);
  content.*direction.along = share(heights, room.size.*direction.along);

  Vector2 corner = Alignment(parent).offset(grown(room, content), content);
  for (std::size_t i = 0; i < rows.size(); ++i) {
    rows[i].row.offset = corner;
    rows[i].row.size.*direction.across = content.*direction.across;
    rows[i].row.size.*direction.along = heights[i];
    corner.*direction.along += heights[i];
    double next = 0;
    // A short row leaves the columns after its last cell empty. Offsets count from the row's
    // corner, and the part along the flow keeps the value it came with.
    for (std::size_t column = 0; column < rows[i].cells.size(); ++column) {
      Placed& cell = rows[i].cells[column];
      cell.size.*direction.across = columns[column];
      cell.size.*direction.along = heights[i];
      cell.offset.*direction.across = next;
      next += columns[column];
    }
  }
  return content;
}

}  // namespace engine
