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

struct WorldSpot {  // shines down
  Vector3 place;
  double brightness = 1;
  bool operator==(const WorldSpot&) const = default;
};

struct WorldSky {  // what is far away fades into its horizon
  Color top, horizon;
  double fogStart = 0, fogEnd = 0;  // 0: no fog
  bool operator==(const WorldSky&) const = default;
};

struct WorldFilter {  // of the finished picture; as it is: all 0 and white
  double brightness = 0, contrast = 0, saturation = 0;
  Color tint = {1, 1, 1};
  double blur = 0;  // pixels, on a screen that is 1080 high
  bool operator==(const WorldFilter&) const = default;
};

struct WorldLight {
  Vector3 direction;  // in which it shines
  Color color = {1, 1, 1};
  Color around = {0.72, 0.72, 0.72};
  std::vector<WorldSpot> spots = {};
  std::optional<WorldSky> sky = {};  // none: the ground is clear
  WorldFilter filter = {};           // only where there is a sky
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
  void paintSky();
  float lightAt(Vector3 place, Vector3 normal) const;
  void add(const WorldBody& body);
  void add(const Corner& a, const Corner& b, const Corner& c, const WorldBody& body);

  Workers& _workers;
  BandDrawer* _drawBand;
  WorldEye _eye;
  WorldLight _light;
  Vector3 _toLight;
  Vector2 _size;  // of the whole picture
  PixelRect _area;
  std::vector<std::uint32_t> _ground;  // where nothing stands, by row
  std::vector<WorldTriangle> _triangles;
  std::vector<std::vector<int>> _solid, _clear;  // that touch a band
  std::vector<Corner> _corners;
  std::vector<std::array<float, 3>> _seen;  // the same as the camera sees them
};

}  // namespace engine
