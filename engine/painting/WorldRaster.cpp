#include "engine/painting/WorldRaster.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#pragma STDC FP_CONTRACT OFF

namespace engine {

namespace {

constexpr int BAND = 16;  // rows
constexpr float NEAREST = 0.1F;

float pixelsAtOne(double fieldOfView, double height) {  // how many a length of 1 takes at a distance of 1
  return static_cast<float>(height / 2 / std::tan(fieldOfView * std::numbers::pi / 360));
}

constexpr double FROM_ABOVE = 0.08, DIRECT = 0.38;

Channels channels(const Color& color, double factor = 1) { return floats(Vector3{color.b, color.g, color.r} * factor); }
std::uint32_t pixelOf(const Color& color) {
  const auto channel = [](double part) { return std::uint32_t(std::lround(std::clamp(part, 0.0, 1.0) * 255)); };
  return 0xFF000000 | channel(color.r) << 16 | channel(color.g) << 8 | channel(color.b);
}

Color mix(const Color& from, const Color& to, double t) {
  return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t};
}

Correction correctionOf(const WorldFilter& filter) {
  constexpr Channels GREY = {0.114F, 0.587F, 0.299F};  // how bright each channel looks
  const Channels tint = channels(filter.tint);
  const auto contrast = float(1 + filter.contrast), saturation = float(1 + filter.saturation);
  Correction correction;
  for (std::size_t i = 0; i < 3; ++i) {
    for (std::size_t k = 0; k < 3; ++k)
      correction.factors[i][k] = tint[i] * contrast * (GREY[k] * (1 - saturation) + (i == k ? saturation : 0));
    correction.more[i] = 255 * tint[i] * (float(filter.brightness) + 0.5F * (1 - contrast));
  }
  return correction;
}

bool isClear(const WorldBody& body) { return body.opacity < 1 || body.isSoft || body.tint.transparency > 0; }

}  // namespace

void WorldRaster::draw(const std::vector<WorldBody>& bodies, const WorldEye& eye, const WorldLight& light,
                       const PixelRect& area, drawing::Bitmap& picture) {
  _eye = eye;
  _light = light;
  _toLight = unit(light.direction) * -1;
  _size = {double(picture.width), double(picture.height)};
  _area = cut(area, {0, 0, picture.width, picture.height});
  if (_area.isEmpty()) return;
  _triangles.clear();
  for (auto* const bands : {&_solid, &_clear}) {
    bands->resize(std::size_t(picture.height / BAND + 1));
    for (std::vector<int>& band : *bands) band.clear();
  }

  struct Order {
    bool isClear;
    double distance;
    const WorldBody* body;
  };
  std::vector<Order> order;
  for (const WorldBody& body : bodies) order.push_back({isClear(body), -eye.pose.toOwn(body.pose.position).z, &body});
  std::ranges::stable_sort(order, [](const Order& a, const Order& b) {
    if (a.isClear != b.isClear) return b.isClear;
    return a.isClear ? a.distance > b.distance : a.distance < b.distance;  // the nearest solid one hides others
  });
  for (const Order& next : order) add(*next.body);
  paintSky();

  const WorldSky sky = light.sky.value_or(WorldSky());
  const Correction correction = correctionOf(light.filter);
  const bool isCorrected = light.sky && light.filter != WorldFilter();
  const int first = _area.top / BAND, last = (_area.bottom - 1) / BAND;
  _workers.share(last - first + 1, [&](int i) {
    const auto number = std::size_t(first + i);
    const PixelRect rows = cut(_area, {0, int(number) * BAND, picture.width, (int(number) + 1) * BAND});
    _drawBand({.triangles = _triangles,
               .solid = _solid[number],
               .clear = _clear[number],
               .area = rows,
               .ground = _ground,
               .around = channels(light.around),
               .lamp = channels(light.color),
               .fog = channels(sky.horizon),
               .fogStart = float(sky.fogStart),
               .fogPerLength = float(1 / std::max(sky.fogEnd - sky.fogStart, 1e-3)),
               .correction = isCorrected ? &correction : nullptr,
               .hasSmoothEdges = light.filter.blur <= 0},
              picture);
  });
}

// From the horizon up; below it nothing changes.
void WorldRaster::paintSky() {
  constexpr double HIGH = 0.7;  // the sine of the angle at which its top colour begins
  _ground.assign(std::size_t(_size.y), 0);
  if (!_light.sky) return;
  const double pixels = pixelsAtOne(_eye.fieldOfView, _size.y);
  for (std::size_t y = 0; y < _ground.size(); ++y) {
    const Vector3 way = unit(_eye.pose.turn({0, (_size.y / 2 - double(y) - 0.5) / pixels, -1}));
    _ground[y] = pixelOf(mix(_light.sky->horizon, _light.sky->top, std::clamp(way.y / HIGH, 0.0, 1.0)));
  }
}

float WorldRaster::lightAt(Vector3 place, Vector3 normal) const {
  constexpr double SPOT = 0.015;
  constexpr double INNER = 0.92, OUTER = 0.8;  // the cosines of the angles between which a spot light ends
  double light = FROM_ABOVE * normal.y + DIRECT * std::max(0.0, dot(normal, _toLight));
  for (const WorldSpot& spot : _light.spots) {
    const Vector3 way = unit(spot.place - place);
    const double part = std::clamp((way.y - OUTER) / (INNER - OUTER), 0.0, 1.0);
    light += SPOT * spot.brightness * part * part * (3 - 2 * part) * std::max(0.0, 0.3 + 0.7 * dot(normal, way));
  }
  return float(light);
}

void WorldRaster::add(const WorldBody& body) {
  const Shape& shape = *body.shape;
  const Transform seen = _eye.pose.inverse().of(body.pose);
  const float pixels = pixelsAtOne(_eye.fieldOfView, _size.y);
  const auto middleX = static_cast<float>(_size.x / 2), middleY = static_cast<float>(_size.y / 2);
  const Vector3& scale = body.scale;
  const auto right = floats(seen.right * scale.x), up = floats(seen.up * scale.y), back = floats(seen.back * scale.z);
  const auto at = floats(seen.position);
  const auto lightOn = [&](const ShapePoint& point) {
    const auto& [x, y, z] = point.place;
    const auto& [ownX, ownY, ownZ] = point.normal;
    const Vector3 normal = body.pose.turn(unit({ownX / scale.x, ownY / scale.y, ownZ / scale.z}));
    return lightAt(body.pose.of(Vector3{x, y, z} * scale), normal);
  };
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
    _corners[i] = {middleX + place[0] * pixels * nearness,
                   middleY - place[1] * pixels * nearness,
                   nearness,
                   point.u,
                   point.v,
                   lightOn(point)};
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
      rest[count++] = {middleX + mix(_seen[from][0], _seen[to][0]) * pixels / NEAREST,
                       middleY - mix(_seen[from][1], _seen[to][1]) * pixels / NEAREST,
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
  if (!(area < 0 && std::isfinite(area))) return;  // it faces away, or stands nowhere
  const auto [left, right] = std::minmax({a.x, b.x, c.x});
  const auto [top, bottom] = std::minmax({a.y, b.y, c.y});
  // One pixel more all round: edges are found by their neighbours.
  const PixelRect seen{_area.left - 1, _area.top - 1, _area.right + 1, _area.bottom + 1};
  if (right <= float(seen.left) || left >= float(seen.right) || bottom <= float(seen.top) || top >= float(seen.bottom))
    return;
  const auto plane = [&](float atA, float atB, float atC) {
    const float x = ((atB - atA) * (c.y - a.y) - (atC - atA) * (b.y - a.y)) / area;
    const float y = ((atC - atA) * (b.x - a.x) - (atB - atA) * (c.x - a.x)) / area;
    return Plane{x, y, atA - x * a.x - y * a.y};
  };
  WorldTriangle triangle{.nearness = plane(a.nearness, b.nearness, c.nearness),
                         .light = plane(a.light, b.light, c.light),
                         .tint = channels(body.tint),
                         .tintOpacity = float(1 - body.tint.transparency),
                         .opacity = float(body.opacity),
                         .isSoft = body.isSoft};
  if (_light.sky && _light.sky->fogEnd > 0)
    triangle.isInFog = std::min({a.nearness, b.nearness, c.nearness}) * _light.sky->fogStart < 1;
  const std::array<const Corner*, 3> corners = {&a, &b, &c};
  for (std::size_t i = 0; i < 3; ++i) {
    const Corner &from = *corners[i], &to = *corners[(i + 1) % 3];
    triangle.edges[i] = {to.y - from.y, from.x - to.x, to.x * from.y - from.x * to.y};
    const Corner& upper = from.y < to.y ? from : to;
    triangle.lines[i] = {upper.x, upper.y, from.y == to.y ? 0 : (to.x - from.x) / (to.y - from.y)};
  }
  if (body.texture || body.isSoft) {
    triangle.u = plane(a.u * a.nearness, b.u * b.nearness, c.u * c.nearness);
    triangle.v = plane(a.v * a.nearness, b.v * b.nearness, c.v * c.nearness);
  }
  if (body.texture) {
    const auto& copies = body.texture->copies;
    const auto side = float(copies.front().side);
    const float texels = std::abs((b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v)) * side * side;
    std::size_t level = 0;  // each has a quarter of the pixels
    for (float each = texels / -area; each > 2.6F && level + 1 < copies.size(); each /= 4) ++level;
    triangle.texture = &copies[level];
  }
  triangle.place = {int(std::floor(std::max(left, float(seen.left)))), int(std::floor(std::max(top, float(seen.top)))),
                    int(std::ceil(std::min(right, float(seen.right)))),
                    int(std::ceil(std::min(bottom, float(seen.bottom))))};
  triangle.nearest = std::max({a.nearness, b.nearness, c.nearness});
  const int number = static_cast<int>(_triangles.size());
  _triangles.push_back(triangle);
  auto& bands = isClear(body) ? _clear : _solid;
  const int last = std::min(int(bands.size()) - 1, triangle.place.bottom / BAND);
  for (int band = std::max(0, triangle.place.top - 1) / BAND; band <= last; ++band)
    bands[std::size_t(band)].push_back(number);
}

}  // namespace engine
