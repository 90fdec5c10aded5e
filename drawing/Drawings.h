#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "drawing/Bitmap.h"

namespace drawing {

// The client's own pictures. None exists as a file: a table says how each is drawn, at whatever size is wanted.
//
// A drawing joins parts with "+", from back to front, each with its colour:
//   fill:R        a box, its corners round by R; fill:R:left or :right rounds that side only,
//                 fill:R:tail-left or :tail-right all but that upper corner
//   stroke:R:W    its outline, W wide; stroke:R:W:dashed
//   circle        ring:W, ring:W:dashed   arc:N:OF:W: the Nth of OF parts of a ring, clockwise from the top
//   triangle:DIR  its tip at that side; top-left, top-right: in that corner
//   gradient:DIR  vanishes towards that side
//   shadow:R      a box that fades out over its outermost R    spot  an ellipse that fades out from its middle
//   band:P        an upright light over the middle P % of the width
//   mask:R        a box with a hole, whose corners are round by R; mask:circle
//   vignette      clear in the middle, full in the corners    rays:N   of light, from the middle
//   icon:NAME     of the icon font        text:T
//   photo         a quiet background      logo          the platform's
// Any thread may draw them.
class Drawings {
 public:
  Drawings();  // reads the table; throws Failure
  ~Drawings();

  struct Size {
    double width = 0, height = 0;
  };
  const Size* find(std::string_view name) const;  // what it measures at scale 1; none for an unknown name

  // `unit`: how many pixels a line's or a corner's unit takes; 0: as many as the picture itself is enlarged.
  Bitmap draw(std::string_view name, int width, int height, double unit = 0) const;

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace drawing
