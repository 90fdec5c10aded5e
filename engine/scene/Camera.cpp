#include "engine/scene/Camera.h"

#include <numbers>

#include "engine/Engine.h"
#include "engine/Host.h"

namespace engine {

Vector2 viewportSize(const Object& camera) {
  const Object* const view = camera.above(Kind::SceneView);
  return view ? view->get(SizeOnScreen) : camera.engine().host().screen.viewport.get();
}

Projected project(const Object& camera, Vector3 point) {
  return project(camera.get(Pose), camera.get(FieldOfView), viewportSize(camera), point);
}

Projected project(const Transform& camera, double fieldOfView, Vector2 viewport, Vector3 point) {
  const Vector3 seen = camera.toOwn(point);
  const double depth = -seen.z;
  if (depth <= 0) return {{}, depth};
  const double unit = viewport.y / 2 / std::tan(fieldOfView * std::numbers::pi / 360) / depth;
  return {{viewport.x / 2 + seen.x * unit, viewport.y / 2 - seen.y * unit}, depth};
}

}  // namespace engine
