#pragma once

#include "engine/Object.h"
#include "engine/Transform.h"

namespace engine {

// A camera shows its scene in the SceneView that it stands in; any other has the whole screen.
Vector2 viewportSize(const Object& camera);

struct Projected {
  Vector2 position;  // from the viewport's top left corner
  double depth = 0;  // how far ahead of the camera; 0 or less: not to be seen, and without a position
};
Projected project(const Object& camera, Vector3 point);
Projected project(const Transform& camera, double fieldOfView, Vector2 viewport, Vector3 point);

}  // namespace engine
