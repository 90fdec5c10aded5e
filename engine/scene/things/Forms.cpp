/*
 * Builds the meshes of things by the name of their form, about one unit in size and centred on
 * zero, with -z ahead. A name goes through a cache to a chooser, which turns an outline round the
 * y axis, sweeps a ring, bends a slab or gives depth to a flat outline. The builders here push
 * points with outward normals first and then let those normals decide the winding of the
 * triangles, so a wrong normal also turns a face inside out. Heads get a second pass that lays out
 * their painting anew.
 */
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

using std::numbers::pi;

Vector3 vectorOf(const std::array<float, 3>& floats) { return {floats[0], floats[1], floats[2]}; }

// A triangle that is seen from where its normals point.
void addTriangle(Shape& shape, std::size_t a, std::size_t b, std::size_t c) {
  const auto place = [&](std::size_t i) { return vectorOf(shape.points[i].place); };
  // Only the sign of the product below counts, so the sum need not be of unit length. The corners
  // (0,0,0), (1,0,0), (0,1,0) give a cross product along +z; with normals along -z the product is
  // negative, and b and c change places.
  const Vector3 out =
      vectorOf(shape.points[a].normal) + vectorOf(shape.points[b].normal) + vectorOf(shape.points[c].normal);
  if (dot(cross(place(b) - place(a), place(c) - place(a)), out) < 0) std::swap(b, c);
  for (const std::size_t corner : {a, b, c}) shape.corners.push_back(static_cast<std::uint32_t>(corner));
}

// Radius and height, both from -0.5 to 0.5. Its painting goes round it, in rows of equal height.
Shape turned(const std::vector<Vector2>& outline) {
  Shape shape = turnedOutline(outline, 28);
  // The height replaces the v that the outline came with: the top, at 0.5, would give 0 and is
  // held at 0.004, just off the painting's edge.
  for (ShapePoint& point : shape.points) point.v = std::clamp(0.5F - point.place[1], 0.004F, 0.996F);
  return shape;
}

// From -1 to 1 it runs from {0, -0.5} through {0.5, 0} to {0, 0.5}, in 13 points. The squash
// scales the height alone, and the middle shifts it.
std::vector<Vector2> arc(double from, double to, double squash = 1, double middle = 0) {  // in quarters of a circle
  constexpr int STEPS = 12;
  std::vector<Vector2> outline;
  for (int i = 0; i <= STEPS; ++i) {
    const double angle = (from + (to - from) * i / STEPS) * pi / 2;
    // Rounding must not put a point at a pole on the wrong side of the axis.
    outline.push_back({std::max(0.0, 0.5 * std::cos(angle)), middle + squash * 0.5 * std::sin(angle)});
  }
  return outline;
}

// The tube is as high as the unit, but only twice the thickness across: with 0.11 it reaches from
// 0.28 to 0.5 from the axis.
Shape ring(double thick) {  // lies round what it is worn on
  constexpr int ROUND = 32, ACROSS = 10;
  Shape shape;
  // Both loops include their end, so the last points lie on the first ones but carry u = 1 instead
  // of 0. Without them the last strip would run the whole painting backwards.
  for (int i = 0; i <= ROUND; ++i) {
    for (int k = 0; k <= ACROSS; ++k) {
      const double angle = 2 * pi * i / ROUND, way = 2 * pi * k / ACROSS;
      const double radius = 0.5 - thick + thick * std::cos(way);
      shape.points.push_back(
          {floats({radius * std::cos(angle), 0.5 * std::sin(way), radius * std::sin(angle)}),
           floats(unit({std::cos(way) * std::cos(angle), std::sin(way), std::cos(way) * std::sin(angle)})),
           float(i) / ROUND, float(0.5 - 0.49 * std::sin(way))});
    }
  }
  for (std::size_t i = 0; i < ROUND; ++i) {
    for (std::size_t k = 0; k < ACROSS; ++k) {
      // Points are stored in runs of 11, one run for each step round, so the neighbour in the next
      // run is 11 further on.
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
  // The outer wall has its normals outwards at 0.5, the inner one inwards at 0.46; the reversed
  // normals make it visible from within.
  for (const double side : {1.0, -1.0}) {
    const std::size_t first = shape.points.size();
    for (int i = 0; i <= 2 * COUNT; ++i) {
      const double angle = pi * i / COUNT, reach = side > 0 ? 0.5 : 0.46;
      const double top = i % 2 == 0 ? 0.5 : -0.12;
      for (const double y : {-0.5, top}) {
        // Only the tips are above zero, so they alone stand at the full reach: the crown widens
        // upwards.
        const double radius = reach * (y > 0 ? 1 : 0.9);
        shape.points.push_back({floats({radius * std::cos(angle), y, radius * std::sin(angle)}),
                                floats({side * std::cos(angle), 0, side * std::sin(angle)}), float(i) / (2 * COUNT),
                                float(std::clamp(0.5 - y, 0.01, 0.99))});
      }
    }
    for (std::size_t i = 0; i < 2 * COUNT; ++i) {
      // Each step has pushed a bottom and then a top point, and the second wall starts at 34,
      // which is why its first index is added.
      const std::size_t at = first + 2 * i;
      addTriangle(shape, at, at + 2, at + 3);
      addTriangle(shape, at, at + 3, at + 1);
    }
  }
  return shape;
}

// A flat outline with depth: for each x, from where to where it goes (0 is the top), and how far back it lies.
struct Column {
  // Both are measured downwards, so the top is the smaller number. A positive back goes towards
  // +z; it must stay under 0.5 either way, or the slab has no depth left.
  double top, bottom, back = 0;
};
Shape slab(const std::function<Column(double)>& at, int steps) {
  Shape shape;
  std::vector<Column> columns;
  for (int i = 0; i <= steps; ++i) columns.push_back(at(double(i) / steps));
  const auto point = [&](std::size_t i, bool isTop, double depth, Vector3 normal) {
    // x is mirrored, so that the left of the painting is on the left when seen from ahead: x = 0
    // lies at +0.5.
    const double x = double(i) / steps, y = isTop ? columns[i].top : columns[i].bottom;
    shape.points.push_back({floats({0.5 - x, 0.5 - y, depth / 2 + columns[i].back}), floats(unit(normal)),
                            float(std::clamp(x, 0.004, 0.996)), float(std::clamp(y, 0.004, 0.996))});
    return shape.points.size() - 1;
  };
  // The corners must follow each other round the edge. Their points are made as arguments, in an
  // order that C++ leaves open; that does no harm, since each call returns its own index.
  const auto quad = [&](std::size_t a, std::size_t b, std::size_t c, std::size_t d) {
    addTriangle(shape, a, b, c);
    addTriangle(shape, a, c, d);
  };
  // The cloth bends by 0.22, which leaves a depth of 0.56: its furthest point is 0.28 + 0.22 =
  // 0.5, so it stays within the unit.
  const auto depth = [&] {  // what the bend leaves
    double most = 0;
    for (const Column& column : columns) most = std::max(most, std::abs(column.back));
    return 1 - 2 * most;
  }();
  for (std::size_t i = 0; i + 1 < columns.size(); ++i) {
    // The slope of the bend, for a whole unit of x. As x is mirrored, the normal takes it with a
    // plus to stand square to the surface. Strips share no points, so each keeps its own flat
    // normal.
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
  return {0.02 + 0.03 * std::cos(2 * pi * x), 0.95 + 0.05 * std::cos(6 * pi * x), 0.22 * std::cos(4 * pi * x)};
}

// Between the wings the slab lies at -0.18 and at their tips at +0.18. The bottom is held at least
// 0.02 below the top, so that they cannot cross; at a tip they are at 0.16 and 0.32.
Column wings(double x) {  // two, that point back
  const double out = std::abs(2 * x - 1);
  const double top = 0.62 - 0.62 * std::pow(out, 0.55) + 0.16 * std::pow(out, 8);
  const double bottom = 0.74 + 0.26 * std::sin(pi * std::min(1.0, out * 1.15)) - 0.42 * std::pow(out, 5);
  return {top, std::max(top + 0.02, bottom), 0.36 * (out - 0.5)};
}

// Flat, with a middle from which all of its outline is seen: from -0.5 to 0.5, against the clock as seen from ahead.
Shape flat(const std::vector<Vector2>& outline, Vector2 middle = {}) {
  Shape shape;
  const auto point = [&](Vector2 at, double z, Vector3 normal) {
    shape.points.push_back(
        {floats({-at.x, at.y, z}), floats(unit(normal)), float(0.5 + at.x * 0.99), float(0.5 - at.y * 0.99)});
    return shape.points.size() - 1;
  };
  for (std::size_t i = 0; i < outline.size(); ++i) {
    // The last point joins the first one, so an outline must not repeat its start.
    const Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
    for (const double z : {-0.5, 0.5}) {
      const Vector3 out = {0, 0, z};
      addTriangle(shape, point(middle, z, out), point(a, z, out), point(b, z, out));
    }
    const Vector3 side = {a.y - b.y, b.x - a.x, 0};
    // The side is turned away from the middle, whichever way round the outline goes, and then
    // mirrored in x like the points. An edge from {0.5, -0.5} to {0.5, 0.5} gets {-1, 0, 0}, as it
    // lies at x = -0.5.
    const Vector3 out = side * (dot(side, {middle.x - a.x, middle.y - a.y, 0}) > 0 ? -1 : 1) * Vector3{-1, 1, 1};
    const std::size_t first = point(a, -0.5, out), second = point(b, -0.5, out), third = point(b, 0.5, out);
    addTriangle(shape, first, second, third);
    addTriangle(shape, first, third, point(a, 0.5, out));
  }
  return shape;
}

std::vector<Vector2> star() {
  std::vector<Vector2> outline;
  for (int i = 0; i < 10; ++i) {
    const double angle = i * pi / 5, reach = i % 2 == 0 ? 0.5 : 0.23;
    outline.push_back({reach * std::sin(angle), reach * std::cos(angle)});
  }
  return outline;
}

std::vector<Vector2> heart() {
  std::vector<Vector2> outline;
  for (int i = 0; i < 24; ++i) {
    const double t = i * pi / 12;
    // The curve in the brackets goes from -17 at the tip to about 12 at the lobes before 2.5 is
    // added; dividing by 29 brings that to -0.5 and nearly 0.5.
    outline.push_back({0.5 * std::pow(std::sin(t), 3),
                       (13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t) + 2.5) / 29});
  }
  return outline;
}

std::vector<Vector2> leaf() {
  std::vector<Vector2> outline;
  for (int i = 0; i < 20; ++i) {
    const double angle = i * pi / 10, y = std::cos(angle);
    // The last factor makes it fuller below: 0.815 where y is 0.5, but 1.035 where it is -0.5.
    outline.push_back({0.5 * std::sin(angle) * (1 - 0.3 * y * y - 0.22 * y), 0.5 * y});
  }
  return outline;
}

Column moon(double x) {  // a crescent that lies on its back
  const double out = 2 * x - 1;
  // At the ends both edges are at about 0.02, so it runs out in points, while the middle goes from
  // 0.45 to 1.02. The 0.998 keeps the first root just above zero there.
  return {0.9 * std::sqrt(1 - out * out * 0.998) * 0.5, std::sqrt(std::max(0.0, 1 - out * out)) + 0.02};
}

Shape skirt() {  // with room for legs that walk
  Shape shape = boxOf({.extent = {1, 1, 1}, .radius = 0.06, .steps = 2});
  for (ShapePoint& point : shape.points) {
    const float below = 0.5F - point.place[1];
    // The waist keeps 0.78 of the width and 0.52 of the depth, and the hem has all of both.
    point.place[0] *= 0.78F + 0.22F * below;
    point.place[2] *= 0.52F + 0.48F * below;
  }
  return shape;
}

// A name that no line knows ends as the rounded cylinder at the bottom. That goes for "box", too,
// which the callers answer before they come here.
Shape made(std::string_view form) {
  if (form == "tent") return slab([](double x) { return Column{0.9 * std::abs(2 * x - 1), 1}; }, 12);
  if (form == "skirt") return skirt();
  if (form == "star") return flat(star());
  if (form == "heart") return flat(heart());
  if (form == "leaf") return flat(leaf());
  if (form == "moon") return slab(moon, 20);
  if (form == "cup") return turned({{0, -0.5}, {0.33, -0.5}, {0.36, -0.47}, {0.5, 0.46}, {0.48, 0.5}, {0, 0.5}});
  if (form == "horn")  // opens upwards, and can be looked into
    return turned({{0, -0.5},
                   {0.08, -0.5},
                   {0.1, -0.1},
                   {0.17, 0.16},
                   {0.3, 0.36},
                   {0.5, 0.48},
                   {0.5, 0.5},
                   {0.46, 0.49},
                   {0.28, 0.32},
                   {0.14, 0.12},
                   {0, 0}});
  if (form == "ball") return turned(arc(-1, 1));
  if (form == "egg") {
    std::vector<Vector2> outline = arc(-1, 1);
    // The factor is 1 at the bottom, 0.89 in the middle and 0.78 at the top, so the radius never
    // passes 0.5.
    for (Vector2& point : outline) point.x *= 1 - 0.22 * point.y - 0.11;
    return turned(outline);
  }
  if (form == "dome") {
    std::vector<Vector2> outline = arc(0, 1, 1.7, -0.35);
    // The arc starts at a height of -0.35, at the full radius; these points close the base below
    // it and must come first, as the outline runs upwards.
    outline.insert(outline.begin(), {{0, -0.5}, {0.44, -0.5}, {0.49, -0.49}, {0.5, -0.46}});
    return turned(outline);
  }
  if (form == "cone")
    return turned({{0, -0.5}, {0.46, -0.5}, {0.5, -0.47}, {0.47, -0.4}, {0.06, 0.44}, {0.035, 0.485}, {0, 0.5}});
  if (form == "ring") return ring(0.11);
  if (form == "hoop") return ring(0.035);
  if (form == "spikes") return spikes();
  if (form == "cloth") return slab(cloth, 24);
  if (form == "wings") return slab(wings, 24);
  if (form == "wedge")
    return slab([](double x) { return Column{x < 0.14 ? 0.92 - x * 4 : 0.42 - (x - 0.14) * 0.48, 1}; }, 14);
  constexpr double SOFT = 0.04;  // a disc, a tube, a stick
  // The rounding is a share of the height: a disc's rim bends from -0.5 to -0.3, that of the
  // others only to -0.46.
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
      // The choice is made for the whole triangle, so none stretches across both halves. Ahead, an
      // x of 0.2 gives 0.3 / 2 = 0.15; elsewhere u comes from the depth, from 0.502 at the back to
      // 0.998 at the front.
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
    // A quarter turn, not a mirroring, so the winding stays right: the top at y = 0.5 comes to z =
    // -0.5. The new array is complete before it is assigned, so the old values are still there to
    // read.
    for (std::array<float, 3>* const way : {&point.place, &point.normal}) *way = {(*way)[0], (*way)[2], -(*way)[1]};
  }
}

template <class Key, class Make>
Shared<Shape> kept(const Key& key, Make make) {  // shapes never change: every engine of the thread shares them
  // Each caller's lambda has a type of its own and so a map of its own. Nothing is removed before
  // the thread ends; if making a shape throws, its entry stays null and the next call tries again.
  thread_local std::map<Key, Shared<Shape>> all;
  Shared<Shape>& shape = all[key];
  if (!shape) shape = share(make());
  return shape;
}

}  // namespace

Shared<Shape> shapeOf(std::string_view form) {
  // A box has no mesh here, so callers must be ready for null.
  if (form == "box") return nullptr;
  return kept(std::string(form), [&] { return made(form); });
}

Shared<Shape> headOf(std::string_view form) {
  if (form == "box") return nullptr;
  return kept("head " + std::string(form), [&] {
    Shape shape = made(form);
    // This comes before the painting is laid out, which goes by where the points and normals look.
    if (form == "disc") lay(shape);
    return withFace(shape);
  });
}

Shared<Shape> taperedBox(double bottom, double from, double to) {
  // The key holds all that the shape depends on. Its numbers are compared exactly, so sizes that
  // differ by a rounding are kept twice.
  return kept(std::array{bottom, from, to}, [&] {
    Shape shape = boxOf({.extent = {1, 1, 1}, .radius = 0.08, .steps = 2, .from = from, .to = to});
    // The wider end keeps the full unit: a bottom of 2 gives a width of 1 below and 0.5 above, one
    // of 0.6 gives 0.6 below and 1 above.
    const double most = std::max(1.0, bottom);
    for (ShapePoint& point : shape.points) {
      const double width = (bottom + (1 - bottom) * (point.place[1] + 0.5)) / most;
      point.place[0] *= static_cast<float>(width);
      point.place[2] *= static_cast<float>(width);
    }
    return shape;
  });
}

}  // namespace engine
