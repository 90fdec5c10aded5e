#pragma once

#include "engine/Object.h"
#include "engine/layout/Arrangement.h"

namespace engine {

// Of a box, for its children and its text. Fractions count from the box's own size.
struct Padding {
  Length left, top, right, bottom;

  explicit Padding(const Object& box)
      : left(box.get(PaddingLeft)),
        top(box.get(PaddingTop)),
        right(box.get(PaddingRight)),
        bottom(box.get(PaddingBottom)) {}

  Vector2 corner(Vector2 size) const { return {left.of(size.x), top.of(size.y)}; }  // of the inner area
  Vector2 both(Vector2 size) const { return corner(size) + Vector2{right.of(size.x), bottom.of(size.y)}; }
  Vector2 inside(Vector2 size) const { return larger({}, size - both(size)); }  // the inner area's size
  Vector2 around(Vector2 content) const {  // the size of a box that has just this inner area
    return {around(content.x, left, right), around(content.y, top, bottom)};
  }

 private:
  static double around(double content, Length before, Length after) {
    const double rest = 1 - before.scale - after.scale;
    return (content + before.offset + after.offset) / (rest > 0 ? rest : 1);
  }
};

}  // namespace engine
