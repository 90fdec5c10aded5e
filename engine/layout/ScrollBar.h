#pragma once

#include <optional>

#include "engine/Values.h"

class Object;

namespace engine {

struct ScrollBar {
  Rect place;        // from the frame's corner
  double end = 0;    // the farthest that the canvas goes
  double ratio = 0;  // how far it goes for each point that the bar is moved
};

// None where there is nothing to scroll, or nothing can be seen of it.
std::optional<ScrollBar> scrollBarOf(const Object& frame, Axis axis);

}  // namespace engine
