#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <memory>
#include <vector>

#include "base/Sorted.h"
#include "drawing/FontFile.h"
#include "engine/Values.h"
#include "engine/painting/Picture.h"
#include "engine/painting/PixelRect.h"

namespace engine {

// The whole pixel next to a place. Halves go up, also those that a sum has just missed: what moves must not tremble.
inline double nearestPixel(double place) { return std::floor(place + 0.5 + 1e-6); }

// The pixel that holds a place. One that is too far away, or no number, gives one outside of every screen.
inline int pixelAt(double place) {
  constexpr long FAR = 1'000'000;
  return static_cast<int>(floorIndex(std::min<double>(place, FAR), -FAR, FAR));
}

inline bool isFinite(Vector2 value) { return std::isfinite(value.x + value.y); }

// From laid-out places to pixels: enlarged, turned, moved.
struct Matrix {
  double xx = 1, xy = 0, yx = 0, yy = 1, x = 0, y = 0;
  bool operator==(const Matrix&) const = default;

  bool isAskew() const { return xx != 0 && xy != 0; }
  bool isFinite() const { return std::isfinite(xx + xy + yx + yy + x + y); }
  bool isStraight() const { return xy == 0 && yx == 0 && xx > 0 && yy > 0; }
  double scale() const { return std::hypot(xx, yx); }
  Vector2 of(Vector2 point) const { return {xx * point.x + xy * point.y + x, yx * point.x + yy * point.y + y}; }
  Matrix moved(Vector2 by) const {
    const Vector2 to = of(by);
    return {xx, xy, yx, yy, to.x, to.y};
  }
  Matrix scaled(double by) const { return {xx * by, xy * by, yx * by, yy * by, x, y}; }
  Matrix turned(double degrees) const;

  // The pixels that a box touches; of a straight one those that it fills, its edges on whole pixels.
  PixelRect cover(const Rect& box) const;
  Rect placesIn(const PixelRect& pixels) const;  // a box around all that lie there
};

using Pixel = std::uint32_t;  // premultiplied

struct PlacedGlyph {
  const drawing::GlyphMask* mask = nullptr;
  int x = 0, y = 0;  // of its first pixel
  bool operator==(const PlacedGlyph&) const = default;
};

// A box neither upright nor lying outside of which nothing is drawn, and those around it.
struct TurnedClip {
  Matrix matrix;  // from its top left corner
  Vector2 size;
  std::shared_ptr<const TurnedClip> outer;
};

// One thing that is drawn: a box, a picture or a line of text.
struct Mark {
  enum class Kind : std::uint8_t { Box, Picture, Text };
  Kind kind = Kind::Box;
  bool isStraight = true;
  bool isOpaque = false;  // fills `seen`
  PixelRect seen;         // nothing is drawn outside
  PixelRect place;        // a straight one's pixels
  std::shared_ptr<const TurnedClip> clip;

  Matrix matrix;  // a turned or rounded one's, from its top left corner
  Vector2 size;
  double radius = 0;  // of its corners, in pixels

  Pixel color = 0, bottomColor = 0;  // of a box, at its top and bottom edge; of a text
  Shared<Picture> picture;
  Rect part;                                     // of the picture's bitmap, that fills its place
  std::uint16_t tint[4] = {256, 256, 256, 256};  // blue, green, red, alpha: 256 keeps the picture's
  double sliceUnit = 0;                          // of a turned nine-slice: how many pixels one of its own takes
  std::size_t firstGlyph = 0, glyphCount = 0;
};

struct Marks {  // one frame's, from back to front
  std::vector<Mark> marks;
  std::vector<PlacedGlyph> glyphs;
};

// What differs on the screen between two frames: a few rectangles.
std::vector<PixelRect> damage(const Marks& before, const Marks& now);

}  // namespace engine
