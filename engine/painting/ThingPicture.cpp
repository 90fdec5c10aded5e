#include "engine/painting/ThingPicture.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <ranges>

#include "engine/painting/WorldPicture.h"
#include "engine/scene/things/Accessories.h"
#include "engine/scene/things/Brush.h"
#include "engine/scene/things/Forms.h"

namespace engine {

namespace {

WorldBody bodyOf(const Piece& piece) {
  WorldBody body{.shape = shapeOf(piece.form), .pose = piece.place, .scale = piece.extent, .tint = piece.cover.color};
  if (!body.shape) {
    const double radius = std::min({piece.extent.x, piece.extent.y, piece.extent.z}) * std::min(piece.roundness, 0.5);
    body.shape = share(boxOf({.extent = piece.extent, .radius = radius, .steps = 3}));
    body.scale = {1, 1, 1};
  }
  if (piece.cover.second != piece.cover.color)
    body.texture = textureOf(Painting([&](cairo_t* cairo) { Brush{cairo}.cover(piece.cover); }));
  return body;
}

}  // namespace

drawing::Bitmap pictureOf(const Thing& thing, int width, int height, const std::optional<Rect>& part) {
  constexpr double FIELD_OF_VIEW = 14, FILLED = 0.86;
  std::vector<Piece> pieces = piecesOf(thing, {});
  if (pieces.empty()) return {};
  if (thing.kind == "Gear") {  // the hand that holds it is level
    for (Piece& piece : pieces) piece.place = turned({90, 0, 0}).of(piece.place);
  }
  const bool isBehind = thing.kind != "Gear" && pieces.front().place.position.z > 0.1;
  if (isBehind) std::erase_if(pieces, [](const Piece& piece) { return piece.place.position.z < -0.5; });  // straps
  std::vector<WorldBody> bodies;
  std::ranges::transform(pieces, std::back_inserter(bodies), bodyOf);

  const Vector3 turn = {0, part ? 180.0 : isBehind ? 25.0 : 205.0, 0}, tilt = {part ? -4.0 : -14.0, 0, 0};
  WorldEye eye{turned(turn).of(turned(tilt)), FIELD_OF_VIEW};
  Vector3 low = {1e9, 1e9, 1e9}, high = low * -1;  // as the eye sees them
  const auto include = [&](Vector3 point) {
    const Vector3 seen = eye.pose.toOwn(point);
    low = {std::min(low.x, seen.x), std::min(low.y, seen.y), std::min(low.z, seen.z)};
    high = {std::max(high.x, seen.x), std::max(high.y, seen.y), std::max(high.z, seen.z)};
  };
  if (part) {
    include({part->min.x, part->min.y, 0});
    include({part->max.x, part->max.y, 0});
  } else {
    for (const WorldBody& body : bodies) {
      for (const auto& [x, y, z] : std::views::transform(body.shape->points, &ShapePoint::place))
        include(body.pose.of(Vector3{x, y, z} * body.scale));
    }
  }
  const Vector3 half = (high - low) * 0.5;
  const double reach = std::max(half.y, half.x * height / width) / (part ? 1 : FILLED);
  const double distance = half.z + reach / std::tan(FIELD_OF_VIEW * std::numbers::pi / 360);
  eye.pose.position = eye.pose.turn((low + high) * 0.5 + Vector3{0, 0, distance});

  Workers nobody(0);
  drawing::Bitmap picture(width, height);
  const WorldLight light{.direction = eye.pose.turn({0.6, -0.7, -0.8}), .color = {0.9, 0.9, 0.9}};
  WorldRaster(nobody).draw(bodies, eye, light, {0, 0, width, height}, picture);
  return picture;
}

}  // namespace engine
