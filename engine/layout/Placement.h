#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Values.h"

class Object;

// What the last layout made of a box, unscaled and unrotated. Where it stands follows from the boxes around it:
// `positionOf`.
struct Placement {
  Vector2 size, contentSize;
  Vector2 window, canvas;                     // of a scrolling frame; `canvas` is its CanvasExtent
  bool mirroredX = false, mirroredY = false;  // a picture whose Size is negative
  bool operator==(const Placement&) const = default;
};

namespace engine {

// What a listened-to object last told.
struct Reported {
  Vector2 size, position, contentSize, window, canvas, textExtent;
  std::string shownText;
  bool textFitsBox = false;
  bool hasToldPosition = false;
  bool isQueued = false;
  bool followsPosition = false;  // hears of it also when something around the box has moved
};

// The shown children of an object from back to front, and how far every few of them reach together.
struct DrawingOrder {
  std::vector<Object*> boxes;
  std::vector<Rect> reaches;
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

  bool isStale = true;      // its size or place may be another one; its parent knows
  bool mustArrange = true;  // its children have to be placed anew
  bool isRow = false;       // a table has placed its children
  bool isDirty = true;      // any of these holds for it or for an object below it

  Vector2 offset;                      // from the corner of the parent's content
  std::unique_ptr<Reported> reported;  // only when somebody listens

  Rect reach;  // see Reach.h
  bool isReachKnown = false;
  std::unique_ptr<DrawingOrder> drawingOrder;  // kept for many children, until one of them reaches elsewhere
};

}  // namespace engine
