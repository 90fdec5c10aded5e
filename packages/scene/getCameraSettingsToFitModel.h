#pragma once

#include "engine/ObjectRef.h"
#include "engine/Values.h"

namespace scene {

struct CameraSettings {
  double distance = 0;
  Vector3 focusPoint;
};

// A camera at `focusPoint` - `look` x `distance` that looks along `look` shows the whole model, with `bottom` and `top`
// of room below and above it. `up` and `look` are of length 1, `fieldOfView` is vertical and in degrees. The picture is
// taken to be as wide as it is high.
CameraSettings getCameraSettingsToFitModel(ObjectRef model, double fieldOfView, Vector3 up, Vector3 look, double bottom,
                                           double top);

}  // namespace scene
