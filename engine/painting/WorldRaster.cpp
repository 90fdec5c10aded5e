#include "engine/painting/WorldRaster.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr int BAND = 16;  // rows
constexpr float NEAREST = 0.1F;

float pixelsAtOne(double fieldOfView, double height) {  // how many a length of 1 takes at a distance of 1
  return static_cast<float>(height / 2 / std::tan(fieldOfView * std::numbers::pi / 360));
}

float lightAt(const Vector3& normal) {
  constexpr Vector3 SUN = {-0.35, 0.6, -0.7};
  return static_cast<float>(0.72 + 0.08 * normal.y + 0.38 * std::max(0.0, dot(normal, SUN)));
}

}  // namespace

void WorldRaster::draw(const std::vector<WorldBody>& bodies, const WorldEye& eye, const PixelRect& area,
                       drawing::Bitmap& picture) {
  constexpr std::uint32_t SKY = 0xFFBFD4EA;
  _eye = eye;
  _size = {double(picture.width), double(picture.height)};
  _area = cut(area, {0, 0, picture.width, picture.height});
  if (_area.isEmpty()) return;
  _triangles.clear();
  _touching.resize(std::size_t(picture.height / BAND + 1));
  for (std::vector<int>& band : _touching) band.clear();

  std::vector<std::pair<double, const WorldBody*>> order;  // the nearest first: they hide the others
  for (const WorldBody& body : bodies) order.emplace_back(-eye.pose.toOwn(body.pose.position).z, &body);
  std::ranges::stable_sort(order, {}, &std::pair<double, const WorldBody*>::first);
  for (const auto& [distance, body] : order) add(*body);

  const int first = _area.top / BAND, last = (_area.bottom - 1) / BAND;
  _workers.share(last - first + 1, [&](int i) {
    const int number = first + i;
    const PixelRect rows = cut(_area, {0, number * BAND, picture.width, (number + 1) * BAND});
    drawBand({_triangles, _touching[std::size_t(number)], rows, SKY}, picture);
  });
}

void WorldRaster::add(const WorldBody& body) {
  const Shape& shape = *body.shape;
  const Transform seen = _eye.pose.inverse().of(body.pose);
  const float unit = pixelsAtOne(_eye.fieldOfView, _size.y);
  const auto middleX = static_cast<float>(_size.x / 2), middleY = static_cast<float>(_size.y / 2);
  const auto floats = [](Vector3 v) { return std::array{float(v.x), float(v.y), float(v.z)}; };
  const auto right = floats(seen.right), up = floats(seen.up), back = floats(seen.back), at = floats(seen.position);
  _corners.resize(shape.points.size());
  _seen.resize(shape.points.size());
  bool isCut = false;
  for (std::size_t i = 0; i < shape.points.size(); ++i) {
    const ShapePoint& point = shape.points[i];
    std::array<float, 3>& place = _seen[i];
    for (std::size_t k = 0; k < 3; ++k)
      place[k] = right[k] * point.place[0] + up[k] * point.place[1] + back[k] * point.place[2] + at[k];
    place[2] = -place[2];
    isCut |= place[2] < NEAREST;
    const float nearness = 1 / std::max(place[2], NEAREST);
    _corners[i] = {middleX + place[0] * unit * nearness,
                   middleY - place[1] * unit * nearness,
                   nearness,
                   point.u,
                   point.v,
                   lightAt(body.pose.turn({point.normal[0], point.normal[1], point.normal[2]}))};
  }
  for (std::size_t i = 0; i + 2 < shape.corners.size(); i += 3) {
    const std::array<std::size_t, 3> ids = {shape.corners[i], shape.corners[i + 1], shape.corners[i + 2]};
    if (!isCut) {
      add(_corners[ids[0]], _corners[ids[1]], _corners[ids[2]], body);
      continue;
    }
    std::array<Corner, 4> rest;  // what lies ahead of the camera
    std::size_t count = 0;
    for (std::size_t k = 0; k < 3; ++k) {
      const std::size_t from = ids[k], to = ids[(k + 1) % 3];
      const float before = _seen[from][2] - NEAREST, after = _seen[to][2] - NEAREST;
      if (before >= 0) rest[count++] = _corners[from];
      if ((before >= 0) == (after >= 0)) continue;
      const float part = before / (before - after);
      const auto mix = [part](float a, float b) { return a + (b - a) * part; };
      const Corner &a = _corners[from], &b = _corners[to];
      rest[count++] = {middleX + mix(_seen[from][0], _seen[to][0]) * unit / NEAREST,
                       middleY - mix(_seen[from][1], _seen[to][1]) * unit / NEAREST,
                       1 / NEAREST,
                       mix(a.u, b.u),
                       mix(a.v, b.v),
                       mix(a.light, b.light)};
    }
    for (std::size_t k = 2; k < count; ++k) add(rest[0], rest[k - 1], rest[k], body);
  }
}

void WorldRaster::add(const Corner& a, const Corner& b, const Corner& c, const WorldBody& body) {
  const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  if (!(area < 0)) return;  // it faces away
  const auto [left, right] = std::minmax({a.x, b.x, c.x});
  const auto [top, bottom] = std::minmax({a.y, b.y, c.y});
  if (right <= float(_area.left) || left >= float(_area.right) || bottom <= float(_area.top) ||
      top >= float(_area.bottom))
    return;
  const auto plane = [&](float atA, float atB, float atC) {
    const float x = ((atB - atA) * (c.y - a.y) - (atC - atA) * (b.y - a.y)) / area;
    const float y = ((atC - atA) * (b.x - a.x) - (atB - atA) * (c.x - a.x)) / area;
    return Plane{x, y, atA - x * a.x - y * a.y};
  };
  WorldTriangle triangle{.nearness = plane(a.nearness, b.nearness, c.nearness),
                         .light = plane(a.light, b.light, c.light),
                         .tint = {float(body.tint.b), float(body.tint.g), float(body.tint.r)}};
  const std::array<const Corner*, 3> corners = {&a, &b, &c};
  for (std::size_t i = 0; i < 3; ++i) {
    const Corner &from = *corners[i], &to = *corners[(i + 1) % 3];
    triangle.edges[i] = {to.y - from.y, from.x - to.x, to.x * from.y - from.x * to.y};
  }
  if (body.texture) {
    triangle.u = plane(a.u * a.nearness, b.u * b.nearness, c.u * c.nearness);
    triangle.v = plane(a.v * a.nearness, b.v * b.nearness, c.v * c.nearness);
    const auto& copies = body.texture->copies;
    const auto side = float(copies.front().side);
    const float texels = std::abs((b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v)) * side * side;
    std::size_t level = 0;  // each has a quarter of the pixels
    for (float each = texels / -area; each > 2.6F && level + 1 < copies.size(); each /= 4) ++level;
    triangle.texture = &copies[level];
  }
  triangle.top = std::max(_area.top, int(std::max(top, -1.0F)));
  triangle.bottom = std::min(_area.bottom, int(std::ceil(std::min(bottom, float(_area.bottom)))));
  const int number = static_cast<int>(_triangles.size());
  _triangles.push_back(triangle);
  const int last = std::min(int(_touching.size()) - 1, triangle.bottom / BAND);
  for (int band = std::max(0, triangle.top - 1) / BAND; band <= last; ++band)
    _touching[std::size_t(band)].push_back(number);
}

}  // namespace engine
