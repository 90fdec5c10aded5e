#pragma once

#include <array>
#include <string>

#include "base/Shared.h"
#include "drawing/Bitmap.h"
#include "engine/Values.h"

namespace drawing {
class Drawings;
}

// Any thread may call all of this.
namespace engine {

// What is shown of a picture, and how large.
struct PictureUse {
  std::string address;
  Vector2 offset, part;  // in its own pixels; no `part`: the whole, a negative one: mirrored
  bool isMirroredX = false, isMirroredY = false;
  Rect slice;    // of a nine-slice: its middle, which alone is stretched, in its own pixels
  Vector2 size;  // in pixels; of a nine-slice: how many one of its own takes
  bool operator==(const PictureUse&) const = default;

  bool isSliced() const { return slice.max != Vector2() && slice.size().x >= 0; }
  Rect partOf(Vector2 whole) const;
};

// Made for a use, in its smallest form: what is the same all along one side is one pixel long there.
struct Picture {
  drawing::Bitmap bitmap;
  bool isOpaque = false;
  Rect middle;      // of a nine-slice, in pixels of the bitmap
  double unit = 1;  // of a nine-slice: how many pixels one of its own took
};

Shared<Picture> decodePicture(const std::string& png);  // none for what is no picture

// `given` is the picture's own bitmap; none: it is one of the client's drawings.
Shared<Picture> makePicture(const PictureUse& use, const drawing::Drawings& drawings, const drawing::Bitmap* given);

// What of a nine-slice fills which pixels of a box, where one of its own takes `unit`. Corners are reduced where they
// do not fit.
struct SliceCell {
  Rect from, to;
};
std::array<SliceCell, 9> cellsOf(const Picture& picture, Vector2 box, double unit);

}  // namespace engine
