/*
 * Finds where a camera must stand to see all corners of a model's solids. The corners are turned
 * into the camera's own directions and given to two `Fit`s, one for height and one for width; the
 * one that needs more distance decides. The focus point lies halfway between the nearest and the
 * farthest corner in depth.
 */
#include "packages/scene/getCameraSettingsToFitModel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/Model.h"

namespace scene {

namespace {

// The closest a camera may come that opens by `slope` to both sides, and where it then stands across. Each point says
// how far it reaches to either side, and how deep it lies.
class Fit {
 public:
  explicit Fit(double slope) : _slope(slope) {}
  // At a distance d the camera sees `slope` * d to each side, so every point limits both edges of
  // the view. Only the tightest limit of each edge is kept.
  void add(double low, double high, double depth) {
    _high = std::max(_high, high - _slope * depth);
    _low = std::max(_low, -low - _slope * depth);
  }
  // Needs at least one point. For one from -1 to 1 at depth 0 and a slope of 0.5, both limits are
  // 1, and the camera stands at -2, where it sees just 1 to each side.
  double depth() const { return -(_high + _low) / 2 / _slope; }
  double across() const { return (_high - _low) / 2; }

 private:
  double _slope;
  double _high = -HUGE_VAL, _low = -HUGE_VAL;
};

}  // namespace

CameraSettings getCameraSettingsToFitModel(ObjectRef model, double fieldOfView, Vector3 up, Vector3 look, double bottom,
                                           double top) {
  const std::vector<Object*> solids = model ? engine::solidsOf(*model) : std::vector<Object*>();
  if (solids.empty()) return {};
  const Transform camera = looking({}, look, up);
  // Half the angle in radians: 90 degrees give a slope of 1.
  const double slope = std::tan(fieldOfView * std::numbers::pi / 360);
  Fit upright(slope);
  Fit sideways(slope);
  double nearest = HUGE_VAL;
  double farthest = -HUGE_VAL;
  for (const Object* const solid : solids) {
    const Vector3 half = solid->get(Extent) * 0.5;
    for (const Vector3 corner : {Vector3{1, 1, 1}, Vector3{1, 1, -1}, Vector3{1, -1, 1}, Vector3{1, -1, -1},
                                 Vector3{-1, 1, 1}, Vector3{-1, 1, -1}, Vector3{-1, -1, 1}, Vector3{-1, -1, -1}}) {
      const Vector3 seen = camera.toOwn(solid->get(Pose).of(half * corner));
      // The camera looks along its negative z.
      const double depth = -seen.z;
      upright.add(seen.y - bottom, seen.y + top, depth);
      sideways.add(seen.x, seen.x, depth);
      nearest = std::min(nearest, depth);
      farthest = std::max(farthest, depth);
    }
  }
  const double middle = (nearest + farthest) / 2;
  // The smaller depth lies farther back, so it suits both directions.
  return {middle - std::min(upright.depth(), sideways.depth()),
          camera.of(Vector3{sideways.across(), upright.across(), -middle})};
}

}  // namespace scene
