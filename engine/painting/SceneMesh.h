#pragma once

#include <array>
#include <vector>

#include "engine/Transform.h"

namespace engine {

struct ScenePoint {
  Vector3 position;
  Color color;  // lit
};
using SceneTriangle = std::array<ScenePoint, 3>;

struct SceneLight {
  Vector3 direction;
  Color color;
  bool operator==(const SceneLight&) const = default;
};

struct SceneSolid {  // as it is drawn
  Transform pose;
  Vector3 extent;
  Color tint;
  double transparency = 0;
  bool isRound = false;  // a head
  bool hasFace = false;
  bool operator==(const SceneSolid&) const = default;
};

// A box with soft edges, seen from the outside; eyes and a smile on its front.
std::vector<SceneTriangle> trianglesOf(const SceneSolid& solid, const SceneLight& light);

}  // namespace engine
