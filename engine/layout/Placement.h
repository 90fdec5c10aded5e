#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/Values.h"

// Where the last layout put a box, unscaled and unrotated, from the top left corner of its layer's area.
struct Placement {
  Vector2 size, position, contentSize;
  Vector2 window, canvas;                     // of a scrolling frame; `canvas` is its CanvasExtent
  bool mirroredX = false, mirroredY = false;  // a picture whose Size is negative
  bool operator==(const Placement&) const = default;
};

namespace engine {

// What a listened-to object last told of its placement.
struct Reported {
  Placement placement;
  Vector2 textExtent;
  std::string shownText;
  bool textFitsBox = false;
  bool hasToldPosition = false;
  bool isQueued = false;
};

// What the layouter remembers of an object from one layout to the next.
struct LayoutMemory {
  struct Measured {
    Vector2 base, size;
    bool isMirroredX = false, isMirroredY = false;
  };
  std::array<Measured, 2> measured;  // newest first: a fitted parent asks for two sizes in turn
  std::uint8_t measuredCount = 0;
  bool isMirroredX = false, isMirroredY = false;   // as it was measured last
  bool countsWidth = false, countsHeight = false;  // its size follows that side of `base`

  bool isStale = true;       // its size or place may be another one; its parent knows
  bool mustArrange = true;   // its children have to be placed anew
  bool hasScrolled = false;  // they only have to be moved
  bool isRow = false;        // a table has placed its children
  bool isDirty = true;       // any of these holds for it or for an object below it

  Vector2 offset;                      // from the parent's corner
  std::unique_ptr<Reported> reported;  // only when somebody listens
};

}  // namespace engine
