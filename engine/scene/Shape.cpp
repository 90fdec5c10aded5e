#include "engine/scene/Shape.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Transform.h"

namespace engine {

namespace {

void addQuad(Shape& shape, std::size_t a, std::size_t b, std::size_t c, std::size_t d) {
  for (const std::size_t corner : {a, b, c, a, c, d}) shape.corners.push_back(static_cast<std::uint32_t>(corner));
}

}  // namespace

Shape boxOf(const BoxForm& form) {
  constexpr double INSIDE = 0.004;  // of the texture: its edge belongs to the neighbour
  constexpr std::array<std::array<Vector3, 3>, 6> SIDES = {{{{{0, 0, -1}, {0, 1, 0}, {1, 0, 0}}},
                                                            {{{0, 0, 1}, {0, 1, 0}, {-1, 0, 0}}},
                                                            {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}},
                                                            {{{-1, 0, 0}, {0, 1, 0}, {0, 0, -1}}},
                                                            {{{1, 0, 0}, {0, 0, -1}, {0, 1, 0}}},
                                                            {{{1, 0, 0}, {0, 0, 1}, {0, -1, 0}}}}};
  std::vector<std::pair<double, double>> lines;  // the slope there, and which end of the flat part
  for (const double end : {-1.0, 1.0}) {
    for (int i = 0; i <= form.steps; ++i) {
      const double bend = form.steps > 0 ? std::numbers::pi / 4 * (end < 0 ? i - form.steps : i) / form.steps : 0;
      lines.emplace_back(std::tan(bend), end);
    }
  }
  const Vector3 flat = form.extent * 0.5 - Vector3{form.radius, form.radius, form.radius};
  Shape shape;
  for (const auto& [across, along, out] : SIDES) {
    const std::size_t first = shape.points.size(), count = lines.size();
    for (const auto& [slope, end] : lines) {
      for (const auto& [otherSlope, otherEnd] : lines) {
        const Vector3 normal = unit(out + across * slope + along * otherSlope);
        const Vector3 place = (out + across * end + along * otherEnd) * flat + normal * form.radius;
        const double width = std::abs(dot(across, form.extent));
        const double down = std::clamp(0.5 - place.y / form.extent.y, INSIDE, 1 - INSIDE);
        ShapePoint point{floats(place), floats(normal), static_cast<float>(dot(place, across) / width + 0.5),
                         static_cast<float>(form.from + (form.to - form.from) * down)};
        if (form.isFrontOnly && out.z >= 0) point.u = point.v = 0;
        if (form.hasOwnFront) {
          const double inside = std::clamp<double>(point.u, INSIDE, 1 - INSIDE);
          point.u = static_cast<float>((out.z < 0 ? 0 : 0.5) + inside / 2);
        }
        shape.points.push_back(point);
      }
    }
    for (std::size_t i = 0; i + 1 < count; ++i) {
      for (std::size_t j = 0; j + 1 < count; ++j) {
        const std::size_t at = first + i * count + j;
        addQuad(shape, at, at + count, at + count + 1, at + 1);
      }
    }
  }
  return shape;
}

Shape squareOf() {
  Shape shape;
  for (const auto& [u, v] : {std::pair(0.0F, 1.0F), {1.0F, 1.0F}, {1.0F, 0.0F}, {0.0F, 0.0F}})
    shape.points.push_back({{u - 0.5F, 0.5F - v, 0}, {0, 0, 1}, u, v});
  addQuad(shape, 0, 1, 2, 3);
  return shape;
}

Shape turnedOutline(const std::vector<Vector2>& outline, int sides) {
  Shape shape;
  const std::size_t count = outline.size();
  for (std::size_t k = 0; k < count; ++k) {
    const Vector2 along = outline[std::min(k + 1, count - 1)] - outline[k > 0 ? k - 1 : 0];
    const Vector3 slope = unit({along.y, -along.x, 0});
    for (int i = 0; i <= sides; ++i) {
      const double angle = 2 * std::numbers::pi * i / sides, c = std::cos(angle), s = std::sin(angle);
      shape.points.push_back({floats({outline[k].x * c, outline[k].y, outline[k].x * s}),
                              floats({slope.x * c, slope.y, slope.x * s}), static_cast<float>(i) / float(sides),
                              1 - static_cast<float>(k) / float(count - 1)});
    }
  }
  const auto ring = static_cast<std::size_t>(sides) + 1;
  for (std::size_t k = 0; k + 1 < count; ++k) {
    for (std::size_t i = 0; i + 1 < ring; ++i) {
      const std::size_t at = k * ring + i;
      addQuad(shape, at, at + ring, at + ring + 1, at + 1);
    }
  }
  return shape;
}

}  // namespace engine
