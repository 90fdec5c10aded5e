#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Transform.h"
#include "engine/scene/Thing.h"

namespace engine {

// One of the solids that a thing is built from.
struct Piece {
  std::string form;
  Vector3 extent;
  Transform place;  // from where it hangs
  Cover cover;
  double roundness = 0.2;  // of a box
  double opacity = 1;
};

// Where things of a property hang on a figure: the solids are named by rig, "R6" and "R15".
struct Socket {
  std::string_view property, name, r6, r15;
  Vector3 onR6, onR15;  // from the solid's middle
};
const std::vector<Socket>& sockets();

// What is worn there of one thing, on a figure of the usual size. Hair leaves room for a hat.
std::vector<Piece> piecesOf(const Thing& thing, const Things& worn);

}  // namespace engine
