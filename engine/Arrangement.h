#pragma once

#include <span>
#include <vector>

#include "engine/Values.h"

class Object;

namespace engine {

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
