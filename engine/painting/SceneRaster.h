#pragma once

#include <vector>

#include "drawing/Bitmap.h"
#include "engine/Workers.h"
#include "engine/painting/SceneMesh.h"

namespace engine {

struct SceneBody {
  std::vector<SceneTriangle> triangles;
  double transparency = 0;
};

// What a camera sees of them, with smooth edges on a clear ground. Those that can be seen through come last, from far
// to near.
drawing::Bitmap drawScene(const std::vector<SceneBody>& bodies, const Transform& camera, double fieldOfView, int width,
                          int height, Workers& workers);

}  // namespace engine
