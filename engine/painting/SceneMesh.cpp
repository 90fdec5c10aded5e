#include "engine/painting/SceneMesh.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr Color INK = rgb(46, 40, 54);
constexpr double AMBIENT = 0.7;
constexpr double FROM_ABOVE = 0.06;
constexpr double DIRECT = 0.46;

Color lit(const Color& tint, Vector3 normal, const SceneLight& light) {
  const double direct = std::max(0.0, -dot(normal, unit(light.direction))) * DIRECT;
  const double around = AMBIENT + FROM_ABOVE * normal.y;
  const auto channel = [&](double own, double lamp) { return std::clamp(own * (around + direct * lamp), 0.0, 1.0); };
  return {channel(tint.r, light.color.r), channel(tint.g, light.color.g), channel(tint.b, light.color.b)};
}

class Mesh {
 public:
  Mesh(const SceneSolid& solid, const SceneLight& light) : _solid(solid), _light(light) {}

  // Each side is a grid that is flat in the middle and bends over towards its edges.
  void addBox(double radius, int steps) {
    const Vector3 flat = _solid.extent * 0.5 - Vector3{radius, radius, radius};
    std::vector<std::pair<double, double>> lines;  // the slope there, and which end of the flat part
    for (const double end : {-1.0, 1.0}) {
      for (int i = 0; i <= steps; ++i) {
        const double angle = std::numbers::pi / 4 * (end < 0 ? i - steps : i) / steps;
        lines.emplace_back(std::tan(angle), end);
      }
    }
    constexpr std::array<std::array<Vector3, 3>, 6> SIDES = {{{{{0, 0, -1}, {0, 1, 0}, {1, 0, 0}}},
                                                              {{{0, 0, 1}, {0, 1, 0}, {-1, 0, 0}}},
                                                              {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}},
                                                              {{{-1, 0, 0}, {0, 1, 0}, {0, 0, -1}}},
                                                              {{{1, 0, 0}, {0, 0, -1}, {0, 1, 0}}},
                                                              {{{1, 0, 0}, {0, 0, 1}, {0, -1, 0}}}}};
    for (const auto& [across, along, out] : SIDES) {
      const auto point = [&, &across = across, &along = along, &out = out](std::size_t i, std::size_t j) {
        const Vector3 normal = unit(out + across * lines[i].first + along * lines[j].first);
        const Vector3 corner = (out + across * lines[i].second + along * lines[j].second) * flat;
        return shaded(corner + normal * radius, normal);
      };
      for (std::size_t i = 0; i + 1 < lines.size(); ++i) {
        for (std::size_t j = 0; j + 1 < lines.size(); ++j) {
          addQuad(point(i, j), point(i + 1, j), point(i + 1, j + 1), point(i, j + 1));
        }
      }
    }
  }

  void addFace() {
    const double unitSize = _solid.extent.y;
    for (const double side : {-1.0, 1.0}) addEye({side * 0.17 * unitSize, 0.1 * unitSize}, unitSize);
    constexpr int STEPS = 16;
    constexpr double REACH = 1.05;  // radians to either side
    const auto rim = [&](int i, double sign) {
      const double angle = REACH * (2.0 * i / STEPS - 1);
      const double thick = 0.024 * std::sqrt(std::max(0.0, 1 - std::pow(2.0 * i / STEPS - 1, 4)));
      const double radius = 0.25 + sign * thick;
      return onFront({radius * std::sin(angle) * unitSize, (0.02 - radius * std::cos(angle)) * unitSize});
    };
    for (int i = 0; i < STEPS; ++i) addQuad(rim(i, 1), rim(i + 1, 1), rim(i + 1, -1), rim(i, -1));
  }

  std::vector<SceneTriangle> take() { return std::move(_triangles); }

 private:
  ScenePoint shaded(Vector3 own, Vector3 normal) const {
    return {_solid.pose.of(own), lit(_solid.tint, _solid.pose.turn(normal), _light)};
  }
  ScenePoint onFront(Vector2 at) const {  // as one looks at it: its right is our left
    constexpr double ABOVE = 0.004;
    return {_solid.pose.of(Vector3{-at.x, at.y, -_solid.extent.z / 2 - ABOVE}), INK};
  }
  void addEye(Vector2 middle, double unitSize) {
    constexpr int STEPS = 20;
    const auto rim = [&](int i) {
      const double angle = 2 * std::numbers::pi * i / STEPS;
      return onFront({middle.x + 0.048 * unitSize * std::cos(angle), middle.y + 0.078 * unitSize * std::sin(angle)});
    };
    for (int i = 0; i < STEPS; ++i) _triangles.push_back({onFront(middle), rim(i), rim(i + 1)});
  }
  void addQuad(const ScenePoint& a, const ScenePoint& b, const ScenePoint& c, const ScenePoint& d) {
    _triangles.push_back({a, b, c});
    _triangles.push_back({a, c, d});
  }

  const SceneSolid& _solid;
  const SceneLight& _light;
  std::vector<SceneTriangle> _triangles;
};

}  // namespace

std::vector<SceneTriangle> trianglesOf(const SceneSolid& solid, const SceneLight& light) {
  const double narrowest = std::min({solid.extent.x, solid.extent.y, solid.extent.z});
  if (narrowest <= 0) return {};
  Mesh mesh(solid, light);
  if (solid.isRound) {
    mesh.addBox(0.28 * narrowest, 4);
  } else {
    mesh.addBox(std::min(0.07, 0.3 * narrowest), 1);
  }
  if (solid.hasFace) mesh.addFace();
  return mesh.take();
}

}  // namespace engine
