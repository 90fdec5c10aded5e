#pragma once

#include <array>
#include <optional>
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
  Vector3 scale = {1, 1, 1};  // of the shape
  Color tint = {1, 1, 1};
  double opacity = 1;
  bool isSoft = false;
  bool operator==(const WorldBody&) const = default;
};

struct WorldLight {
  Vector3 direction = {0.35, -0.6, 0.7};  // in which it shines
  Color color = {1, 1, 1};
  std::optional<Color> sky = rgb(191, 212, 234);  // none: the ground is clear
  bool operator==(const WorldLight&) const = default;
};

struct WorldEye {
  Transform pose;
  double fieldOfView = 70;
  bool operator==(const WorldEye&) const = default;
};

// Draws bodies as a camera sees them into a picture, or into a part of it.
class WorldRaster {
 public:
  explicit WorldRaster(Workers& workers, BandDrawer* drawsBands = drawBand)
      : _workers(workers), _drawBand(drawsBands) {}
  void draw(const std::vector<WorldBody>& bodies, const WorldEye& eye, const WorldLight& light, const PixelRect& area,
            drawing::Bitmap& picture);

 private:
  struct Corner {  // on the screen
    float x, y, nearness, u, v, light;
  };
  void add(const WorldBody& body);
  void add(const Corner& a, const Corner& b, const Corner& c, const WorldBody& body);

  Workers& _workers;
  BandDrawer* _drawBand;
  WorldEye _eye;
  Vector3 _toLight;
  Vector2 _size;  // of the whole picture
  PixelRect _area;
  std::vector<WorldTriangle> _triangles;
  std::vector<std::vector<int>> _solid, _clear;  // that touch a band
  std::vector<Corner> _corners;
  std::vector<std::array<float, 3>> _seen;  // the same as the camera sees them
};

}  // namespace engine
