#pragma once

#include <array>
#include <vector>

#include "base/Shared.h"
#include "engine/Transform.h"
#include "engine/Workers.h"
#include "engine/painting/WorldBands.h"
#include "engine/scene/Shape.h"

namespace engine {

struct WorldBody {
  Shared<Shape> shape;
  Shared<Texture> texture;  // none: its tint alone
  Transform pose;
  Color tint = {1, 1, 1};
  bool operator==(const WorldBody&) const = default;
};

struct WorldEye {
  Transform pose;
  double fieldOfView = 70;
  bool operator==(const WorldEye&) const = default;
};

// Draws bodies as a camera sees them into a picture, or into a part of it.
class WorldRaster {
 public:
  explicit WorldRaster(Workers& workers) : _workers(workers) {}
  void draw(const std::vector<WorldBody>& bodies, const WorldEye& eye, const PixelRect& area, drawing::Bitmap& picture);

 private:
  struct Corner {  // on the screen
    float x, y, nearness, u, v, light;
  };
  void add(const WorldBody& body);
  void add(const Corner& a, const Corner& b, const Corner& c, const WorldBody& body);

  Workers& _workers;
  WorldEye _eye;
  Vector2 _size;  // of the whole picture
  PixelRect _area;
  std::vector<WorldTriangle> _triangles;
  std::vector<std::vector<int>> _touching;  // by band
  std::vector<Corner> _corners;
  std::vector<std::array<float, 3>> _seen;  // the same as the camera sees them
};

}  // namespace engine
