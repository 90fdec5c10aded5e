#pragma once

#include <span>
#include <vector>

#include "engine/Values.h"

class Object;

namespace engine {

constexpr Vector2 onAxes(Axis axes, Vector2 on, Vector2 off) {
  return {has(axes, Axis::X) ? on.x : off.x, has(axes, Axis::Y) ? on.y : off.y};
}
constexpr Vector2 larger(Vector2 a, Vector2 b) { return {a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y}; }

// Where something begins that leaves `free` of its room. Below 0, it overhangs on the side away from its alignment, or
// on both.
constexpr double aligned(Align align, double free) {
  return align == Align::Start ? 0 : align == Align::Center ? free / 2 : free;
}

// A box in its parent's layout.
struct Placed {
  Object* box = nullptr;
  Vector2 size;
  Vector2 offset;  // from the room's corner
};

// Where the boxes of a layout stand. On a growing axis it becomes as large as they need.
struct Room {
  Vector2 size;
  Axis growing = Axis::None;
};

// Each places the boxes, which come in their order, as the attributes of their parent say, and gives the extent that
// they take together. A grid and a table also decide on their sizes.
Vector2 arrangeList(const Object& parent, const Room& room, std::span<Placed> boxes);
Vector2 arrangeGrid(const Object& parent, const Room& room, std::span<Placed> boxes);

struct Row {
  Placed row;
  std::vector<Placed> cells;  // from the row's corner
};
Vector2 arrangeTable(const Object& parent, const Room& room, std::span<Row> rows);

}  // namespace engine
