#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/Values.h"

namespace engine {

inline std::array<float, 3> floats(Vector3 v) { return {float(v.x), float(v.y), float(v.z)}; }

struct ShapePoint {
  std::array<float, 3> place, normal;
  float u = 0, v = 0;  // on its texture, from the top left corner
};

// Made once for its form and size, drawn wherever it stands. Each three corners are a triangle.
struct Shape {
  std::vector<ShapePoint> points;
  std::vector<std::uint32_t> corners;
};

// A box with soft edges. Its texture runs once round each of the four sides; `from` and `to` say which rows cover its
// height, so that one texture can run down a whole limb.
struct BoxForm {
  Vector3 extent;
  double radius = 0;
  int steps = 0;  // in which an edge bends
  double from = 0, to = 1;
  bool isFrontOnly = false;  // all other sides have the colour of the texture's first corner
  bool hasOwnFront = false;  // the front shows the texture's left half, each other side the right one
  bool operator==(const BoxForm&) const = default;
};
Shape boxOf(const BoxForm& form);

// Of side 1, with its front to +z.
Shape squareOf();

// An outline of radius and height, from the bottom to the top, that turns about the y axis: balls, domes, cones, rings.
Shape turnedOutline(const std::vector<Vector2>& outline, int sides = 24);

}  // namespace engine
