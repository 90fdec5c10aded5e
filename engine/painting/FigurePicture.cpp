#include "engine/painting/FigurePicture.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

#include "engine/painting/WorldPicture.h"
#include "engine/scene/FigurePlan.h"

namespace engine {

namespace {

using Solid = FigurePlan::Solid;

class Sitting {
 public:
  Sitting(int width, int height, double turn, double tilt) : _picture(width, height) {
    _eye.pose = turned({0, 180 + turn, 0}).of(turned({-tilt, 0, 0}));
  }

  void add(const Solid& solid, const Transform& pose);
  void addAll(const std::vector<Solid>& solids, const Transform& hook) {
    for (const Solid& solid : solids) add(solid, hook.of(solid.place));
  }
  void frame(Vector3 point) {
    const Vector3 seen = _eye.pose.toOwn(point);
    _low = {std::min(_low.x, seen.x), std::min(_low.y, seen.y), std::min(_low.z, seen.z)};
    _high = {std::max(_high.x, seen.x), std::max(_high.y, seen.y), std::max(_high.z, seen.z)};
  }
  void frameAll() {
    for (const WorldBody& body : _bodies) {
      for (const ShapePoint& point : body.shape->points)
        frame(body.pose.of(Vector3{point.place[0], point.place[1], point.place[2]} * body.scale));
    }
  }
  drawing::Bitmap draw();

 private:
  drawing::Bitmap _picture;
  WorldEye _eye{.fieldOfView = 14};
  std::vector<WorldBody> _bodies;
  std::map<std::string, Shared<Texture>> _textures;   // by the painting's name
  Vector3 _low = {1e9, 1e9, 1e9}, _high = _low * -1;  // of what must be seen, as the eye sees it
};

void Sitting::add(const Solid& solid, const Transform& pose) {
  const SolidLook& look = solid.look;
  WorldBody body{
      .shape = look.shape, .pose = pose, .scale = solid.extent, .tint = solid.tint, .opacity = solid.opacity};
  if (!body.shape) {
    const Vector3 extent = solid.extent;
    const double radius = std::min({extent.x, extent.y, extent.z}) * std::min(look.roundness, 0.5);
    body.shape = share(boxOf({extent, radius, 3, look.from, look.to, look.isFrontOnly, look.hasOwnFront}));
    body.scale = {1, 1, 1};
  }
  if (look.painting) {
    Shared<Texture>& texture = _textures[look.painting->name];
    const int enough = static_cast<int>(std::bit_ceil(static_cast<unsigned>(_picture.height)));
    if (!texture) texture = textureOf(*look.painting, enough);
    body.texture = texture;
  }
  _bodies.push_back(std::move(body));
}

drawing::Bitmap Sitting::draw() {
  constexpr double FILLED = 0.88;
  const Vector3 half = (_high - _low) * 0.5;
  const double reach = std::max(half.y, half.x * _picture.height / _picture.width) / FILLED;
  const double distance = half.z + reach / std::tan(_eye.fieldOfView * std::numbers::pi / 360);
  _eye.pose.position = _eye.pose.turn((_low + _high) * 0.5 + Vector3{0, 0, distance});
  const WorldLight light{.direction = _eye.pose.turn({0.6, -0.7, -0.8}), .color = {0.9, 0.9, 0.9}};
  Workers nobody(0);
  WorldRaster(nobody).draw(_bodies, _eye, light, {0, 0, _picture.width, _picture.height}, _picture);
  return std::move(_picture);
}

}  // namespace

drawing::Bitmap pictureOf(const Portrait& portrait, int width, int height) {
  const FigurePlan plan = planOf(portrait.description, portrait.rig, portrait.worn);
  const std::map<std::string, Transform> poses = plan.poses(portrait.pose);
  const auto isShown = [&](const std::string& solid) { return !portrait.shows || portrait.shows(solid); };
  Sitting sitting(width, height, portrait.turn, portrait.tilt);
  for (auto solid = plan.solids.begin() + 1; solid != plan.solids.end(); ++solid) {
    if (isShown(solid->name)) sitting.add(*solid, poses.at(solid->name));
  }
  for (const FigurePlan::Worn& worn : plan.worn) {
    if (isShown(worn.hook.solid)) sitting.addAll(worn.solids, poses.at(worn.hook.solid).of(Transform{worn.hook.place}));
  }
  if (portrait.isHeadShot) {
    const Transform head = poses.at("Head");
    for (const double side : {-1.0, 1.0}) sitting.frame(head.of(Vector3{side * 1.1, side * 1.1, 0}));
  } else {
    sitting.frameAll();
  }
  return sitting.draw();
}

drawing::Bitmap pictureOf(const Thing& thing, int width, int height) {
  const std::vector<Solid> solids = solidsOf(thing);
  if (solids.empty()) return {};
  const bool isHeld = thing.kind == "Gear";
  const bool isBehind = !isHeld && solids.front().place.position.z > 0.1;
  Sitting sitting(width, height, isBehind ? -155 : 25, 14);
  const Transform hook = isHeld ? turned({90, 0, 0}) : Transform();  // the hand is level
  for (const Solid& solid : solids) {
    const Vector3 place = solid.place.position;
    const bool isStrap = isBehind && place.z < -0.5, isOnOtherShoulder = thing.kind == "Shoulder" && place.x < 0;
    if (!isStrap && !isOnOtherShoulder) sitting.add(solid, hook.of(solid.place));
  }
  sitting.frameAll();
  return sitting.draw();
}

}  // namespace engine
