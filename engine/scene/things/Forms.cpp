#include "engine/scene/things/Forms.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <string>

#include "engine/Transform.h"

namespace engine {

namespace {

constexpr double PI = std::numbers::pi;

Vector3 vectorOf(const std::array<float, 3>& floats) { return {floats[0], floats[1], floats[2]}; }
std::array<float, 3> floatsOf(Vector3 v) { return {float(v.x), float(v.y), float(v.z)}; }

// A triangle that is seen from where its normals point.
void addTriangle(Shape& shape, std::size_t a, std::size_t b, std::size_t c) {
  const auto place = [&](std::size_t i) { return vectorOf(shape.points[i].place); };
  const Vector3 out =
      vectorOf(shape.points[a].normal) + vectorOf(shape.points[b].normal) + vectorOf(shape.points[c].normal);
  if (dot(cross(place(b) - place(a), place(c) - place(a)), out) < 0) std::swap(b, c);
  for (const std::size_t corner : {a, b, c}) shape.corners.push_back(static_cast<std::uint32_t>(corner));
}

// Radius and height, both from -0.5 to 0.5. Its painting goes round it, in rows of equal height.
Shape turned(const std::vector<Vector2>& outline) {
  Shape shape = turnedOutline(outline, 28);
  for (ShapePoint& point : shape.points) point.v = std::clamp(0.5F - point.place[1], 0.004F, 0.996F);
  return shape;
}

std::vector<Vector2> arc(double from, double to, double squash = 1, double middle = 0) {  // in quarters of a circle
  constexpr int STEPS = 12;
  std::vector<Vector2> outline;
  for (int i = 0; i <= STEPS; ++i) {
    const double angle = (from + (to - from) * i / STEPS) * PI / 2;
    outline.push_back({std::max(0.0, 0.5 * std::cos(angle)), middle + squash * 0.5 * std::sin(angle)});
  }
  return outline;
}

Shape ring() {  // lies round what it is worn on
  constexpr int ROUND = 32, ACROSS = 10;
  constexpr double THICK = 0.11;
  Shape shape;
  for (int i = 0; i <= ROUND; ++i) {
    for (int k = 0; k <= ACROSS; ++k) {
      const double angle = 2 * PI * i / ROUND, way = 2 * PI * k / ACROSS;
      const double radius = 0.5 - THICK + THICK * std::cos(way);
      shape.points.push_back(
          {floatsOf({radius * std::cos(angle), 0.5 * std::sin(way), radius * std::sin(angle)}),
           floatsOf(unit({std::cos(way) * std::cos(angle), std::sin(way), std::cos(way) * std::sin(angle)})),
           float(i) / ROUND, float(0.5 - 0.49 * std::sin(way))});
    }
  }
  for (std::size_t i = 0; i < ROUND; ++i) {
    for (std::size_t k = 0; k < ACROSS; ++k) {
      const std::size_t at = i * (ACROSS + 1) + k, next = at + ACROSS + 1;
      addTriangle(shape, at, next, next + 1);
      addTriangle(shape, at, next + 1, at + 1);
    }
  }
  return shape;
}

Shape spikes() {  // a crown: seen from within, too
  constexpr int COUNT = 8;
  Shape shape;
  for (const double side : {1.0, -1.0}) {
    const std::size_t first = shape.points.size();
    for (int i = 0; i <= 2 * COUNT; ++i) {
      const double angle = PI * i / COUNT, reach = side > 0 ? 0.5 : 0.46;
      const double top = i % 2 == 0 ? 0.5 : -0.12;
      for (const double y : {-0.5, top}) {
        const double radius = reach * (y > 0 ? 1 : 0.9);
        shape.points.push_back({floatsOf({radius * std::cos(angle), y, radius * std::sin(angle)}),
                                floatsOf({side * std::cos(angle), 0, side * std::sin(angle)}), float(i) / (2 * COUNT),
                                float(std::clamp(0.5 - y, 0.01, 0.99))});
      }
    }
    for (std::size_t i = 0; i < 2 * COUNT; ++i) {
      const std::size_t at = first + 2 * i;
      addTriangle(shape, at, at + 2, at + 3);
      addTriangle(shape, at, at + 3, at + 1);
    }
  }
  return shape;
}

// A flat outline with depth: for each x, from where to where it goes (0 is the top), and how far back it lies.
struct Column {
  double top, bottom, back = 0;
};
Shape slab(const std::function<Column(double)>& at, int steps) {
  Shape shape;
  std::vector<Column> columns;
  for (int i = 0; i <= steps; ++i) columns.push_back(at(double(i) / steps));
  const auto point = [&](std::size_t i, bool isTop, double depth, Vector3 normal) {
    const double x = double(i) / steps, y = isTop ? columns[i].top : columns[i].bottom;
    shape.points.push_back({floatsOf({0.5 - x, 0.5 - y, depth / 2 + columns[i].back}), floatsOf(unit(normal)),
                            float(std::clamp(x, 0.004, 0.996)), float(std::clamp(y, 0.004, 0.996))});
    return shape.points.size() - 1;
  };
  const auto quad = [&](std::size_t a, std::size_t b, std::size_t c, std::size_t d) {
    addTriangle(shape, a, b, c);
    addTriangle(shape, a, c, d);
  };
  const auto depth = [&] {  // what the bend leaves
    double most = 0;
    for (const Column& column : columns) most = std::max(most, std::abs(column.back));
    return 1 - 2 * most;
  }();
  for (std::size_t i = 0; i + 1 < columns.size(); ++i) {
    const double turn = (columns[i + 1].back - columns[i].back) * steps;
    for (const double side : {-1.0, 1.0}) {
      const Vector3 normal = {side * turn, 0, side};
      quad(point(i, true, side * depth, normal), point(i + 1, true, side * depth, normal),
           point(i + 1, false, side * depth, normal), point(i, false, side * depth, normal));
    }
    for (const bool isTop : {true, false}) {
      const double rise = isTop ? columns[i + 1].top - columns[i].top : columns[i + 1].bottom - columns[i].bottom;
      const Vector3 normal = Vector3{-rise * steps, 1, 0} * (isTop ? 1 : -1);
      quad(point(i, isTop, -depth, normal), point(i + 1, isTop, -depth, normal), point(i + 1, isTop, depth, normal),
           point(i, isTop, depth, normal));
    }
  }
  for (const std::size_t end : {std::size_t{0}, columns.size() - 1}) {
    const Vector3 normal = {end == 0 ? 1.0 : -1.0, 0, 0};
    quad(point(end, true, -depth, normal), point(end, true, depth, normal), point(end, false, depth, normal),
         point(end, false, -depth, normal));
  }
  return shape;
}

Column cloth(double x) {
  return {0.02 + 0.03 * std::cos(2 * PI * x), 0.95 + 0.05 * std::cos(6 * PI * x), 0.22 * std::cos(4 * PI * x)};
}

Column wings(double x) {  // two, that point back
  const double out = std::abs(2 * x - 1);
  const double top = 0.62 - 0.62 * std::pow(out, 0.55) + 0.16 * std::pow(out, 8);
  const double bottom = 0.74 + 0.26 * std::sin(PI * std::min(1.0, out * 1.15)) - 0.42 * std::pow(out, 5);
  return {top, std::max(top + 0.02, bottom), 0.36 * (out - 0.5)};
}

Shape skirt() {  // with room for legs that walk
  Shape shape = boxOf({.extent = {1, 1, 1}, .radius = 0.06, .steps = 2});
  for (ShapePoint& point : shape.points) {
    const float below = 0.5F - point.place[1];
    point.place[0] *= 0.78F + 0.22F * below;
    point.place[2] *= 0.52F + 0.48F * below;
  }
  return shape;
}

Shape made(std::string_view form) {
  if (form == "tent") return slab([](double x) { return Column{0.9 * std::abs(2 * x - 1), 1}; }, 12);
  if (form == "skirt") return skirt();
  if (form == "ball") return turned(arc(-1, 1));
  if (form == "egg") {
    std::vector<Vector2> outline = arc(-1, 1);
    for (Vector2& point : outline) point.x *= 1 - 0.22 * point.y - 0.11;
    return turned(outline);
  }
  if (form == "dome") {
    std::vector<Vector2> outline = arc(0, 1, 1.7, -0.35);
    outline.insert(outline.begin(), {{0, -0.5}, {0.44, -0.5}, {0.49, -0.49}, {0.5, -0.46}});
    return turned(outline);
  }
  if (form == "cone")
    return turned({{0, -0.5}, {0.46, -0.5}, {0.5, -0.47}, {0.47, -0.4}, {0.06, 0.44}, {0.035, 0.485}, {0, 0.5}});
  if (form == "ring") return ring();
  if (form == "spikes") return spikes();
  if (form == "cloth") return slab(cloth, 24);
  if (form == "wings") return slab(wings, 24);
  if (form == "wedge")
    return slab([](double x) { return Column{x < 0.14 ? 0.92 - x * 4 : 0.42 - (x - 0.14) * 0.48, 1}; }, 14);
  constexpr double SOFT = 0.04;  // a disc, a tube, a stick
  const double high = form == "disc" ? 0.2 : SOFT;
  return turned({{0, -0.5},
                 {0.5 - 2 * SOFT, -0.5},
                 {0.5 - SOFT / 2, -0.5 + high / 3},
                 {0.5, -0.5 + high},
                 {0.5, 0.5 - high},
                 {0.5 - SOFT / 2, 0.5 - high / 3},
                 {0.5 - 2 * SOFT, 0.5},
                 {0, 0.5}});
}

// Each triangle by itself: those that look ahead show the left half of the painting, seen from the front.
Shape withFace(const Shape& shape) {
  Shape head;
  for (std::size_t i = 0; i + 2 < shape.corners.size(); i += 3) {
    std::array<ShapePoint, 3> points;
    float ahead = 0;
    for (std::size_t k = 0; k < 3; ++k) {
      points[k] = shape.points[shape.corners[i + k]];
      ahead -= points[k].normal[2];
    }
    for (ShapePoint& point : points) {
      const float across = std::clamp(0.5F - point.place[0], 0.004F, 0.996F);
      point.u = ahead > 0.3F ? across / 2 : 0.5F + std::clamp(0.5F - point.place[2], 0.004F, 0.996F) / 2;
      point.v = std::clamp(0.5F - point.place[1], 0.004F, 0.996F);
      head.corners.push_back(static_cast<std::uint32_t>(head.points.size()));
      head.points.push_back(point);
    }
  }
  return head;
}

void lay(Shape& shape) {  // what stood now looks ahead
  for (ShapePoint& point : shape.points) {
    for (std::array<float, 3>* const way : {&point.place, &point.normal}) *way = {(*way)[0], (*way)[2], -(*way)[1]};
  }
}

template <class Key, class Make>
Shared<Shape> kept(const Key& key, Make make) {  // shapes never change: every engine of the thread shares them
  thread_local std::map<Key, Shared<Shape>> all;
  Shared<Shape>& shape = all[key];
  if (!shape) shape = share(make());
  return shape;
}

}  // namespace

Shared<Shape> shapeOf(std::string_view form) {
  if (form == "box") return nullptr;
  return kept(std::string(form), [&] { return made(form); });
}

Shared<Shape> headOf(std::string_view form) {
  if (form == "box") return nullptr;
  return kept("head " + std::string(form), [&] {
    Shape shape = made(form);
    if (form == "disc") lay(shape);
    return withFace(shape);
  });
}

Shared<Shape> taperedBox(double bottom, double from, double to) {
  return kept(std::array{bottom, from, to}, [&] {
    Shape shape = boxOf({.extent = {1, 1, 1}, .radius = 0.08, .steps = 2, .from = from, .to = to});
    const double most = std::max(1.0, bottom);
    for (ShapePoint& point : shape.points) {
      const double width = (bottom + (1 - bottom) * (point.place[1] + 0.5)) / most;
      point.place[0] *= static_cast<float>(width);
      point.place[2] *= static_cast<float>(width);
    }
    return shape;
  });
}

Vector2 proportionOf(std::string_view form) {
  if (form == "disc") return {1, 0.22};
  if (form == "ring") return {0.9, 0.34};
  if (form == "stick") return {0.14, 0.7};
  if (form == "wings") return {1, 0.7};
  if (form == "cone") return {0.62, 0.8};
  if (form == "dome") return {0.72, 0.42};
  if (form == "spikes") return {0.7, 0.4};
  if (form == "wedge") return {0.85, 0.45};
  if (form == "tube") return {0.54, 0.6};
  return {0.66, 0.6};
}

}  // namespace engine
