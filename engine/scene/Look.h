#pragma once

#include <functional>
#include <string>

#include "base/Shared.h"
#include "engine/scene/Shape.h"

class Object;
using cairo_t = struct _cairo;  // NOLINT: its own name

namespace engine {

struct Texture;

// A picture that lies on solids. It is drawn once, away from the engine's thread, into a square from (0, 0) to (1, 1).
// What is left clear shows the solid's tint.
struct Painting {
  explicit Painting(std::function<void(cairo_t*)> how, int pixels = 256, std::string known = {})
      : draw(std::move(how)), side(pixels), name(std::move(known)) {}
  const std::function<void(cairo_t*)> draw;
  const int side;          // a power of two
  const std::string name;  // two of one name look the same

  mutable Shared<Texture> texture;  // the painter's: none until it is drawn
};

// What a solid looks like beyond its extent and tint.
struct SolidLook {
  Shared<Painting> painting = {};
  Shared<Shape> shape = {};  // in a box of side 1, which becomes the solid's extent. None: a box with soft edges
  double roundness = 0.09;   // of a box's edges, as a share of its narrowest side
  double from = 0, to = 1;   // the painting's rows on a box's sides, so that one painting can run down a whole limb
  bool isFrontOnly = false;  // a box's other sides, its top and its bottom show the tint alone
  bool hasOwnFront = false;  // a box's front shows the painting's left half, each other side the right one
  bool isSoft = false;       // fades out towards the painting's edges, like a shadow or smoke
  bool operator==(const SolidLook&) const = default;
};
void setLook(Object& solid, Shared<SolidLook> look);   // copies of the solid have it too
const Shared<SolidLook>& lookOf(const Object& solid);  // may be none

// The one that looks like this: what is drawn once serves every solid.
Shared<SolidLook> keptLook(SolidLook look);

}  // namespace engine
