#include "engine/scene/Figure.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/scene/Model.h"
#include "engine/scene/things/Accessories.h"
#include "engine/scene/things/Clothes.h"
#include "engine/scene/things/Forms.h"

namespace engine {

namespace {

constexpr std::string_view ROOT = "HumanoidRootPart";
constexpr Vector3 ROOT_SIZE{2, 2, 1};

struct Part {
  std::string name;
  Vector3 size;
  Color AvatarDescription::*color;
};
struct Joint {
  std::string name, parent;
  Vector3 onParent;
  std::string child;
  Vector3 onChild;
};
struct Figure {  // at scale 1, upright
  std::vector<Part> parts;
  std::vector<Joint> joints;
};

Figure makeR6() {
  using D = AvatarDescription;
  Figure figure{
      {{"Head", {1.25, 1.1, 1.1}, &D::headColor},
       {"Torso", {2, 2, 1}, &D::torsoColor},
       {"Left Arm", {1, 2, 1}, &D::leftArmColor},
       {"Right Arm", {1, 2, 1}, &D::rightArmColor},
       {"Left Leg", {1, 2, 1}, &D::leftLegColor},
       {"Right Leg", {1, 2, 1}, &D::rightLegColor}},
      {{"RootJoint", std::string(ROOT), {}, "Torso", {}}, {"NeckJoint", "Torso", {0, 1, 0}, "Head", {0, -0.55, 0}}}};
  for (const std::string side : {"Left", "Right"}) {
    const double out = side == "Left" ? -1 : 1;
    figure.joints.push_back({side + "ShoulderJoint", "Torso", {out, 0.5, 0}, side + " Arm", {-out / 2, 0.5, 0}});
    figure.joints.push_back({side + "HipJoint", "Torso", {out / 2, -1, 0}, side + " Leg", {0, 1, 0}});
  }
  return figure;
}

Figure makeR15() {
  using D = AvatarDescription;
  Figure figure{{{"Head", {1.25, 1.1, 1.1}, &D::headColor},
                 {"UpperTorso", {2, 1.6, 1}, &D::torsoColor},
                 {"LowerTorso", {2, 0.4, 1}, &D::torsoColor}},
                {{"RootJoint", std::string(ROOT), {0, -1, 0}, "LowerTorso", {0, -0.2, 0}},
                 {"WaistJoint", "LowerTorso", {0, 0.2, 0}, "UpperTorso", {0, -0.8, 0}},
                 {"NeckJoint", "UpperTorso", {0, 0.8, 0}, "Head", {0, -0.55, 0}}}};
  for (const std::string side : {"Left", "Right"}) {
    const double out = side == "Left" ? -1 : 1;
    const auto arm = side == "Left" ? &D::leftArmColor : &D::rightArmColor;
    const auto leg = side == "Left" ? &D::leftLegColor : &D::rightLegColor;
    const auto addLimb = [&](const std::string& upper, const std::string& middle, const std::string& lower,
                             Color D::*color, const std::string& bend, const std::string& end, double toes) {
      figure.parts.push_back({side + upper, {1, 0.9, 1}, color});
      figure.parts.push_back({side + middle, {1, 0.8, 1}, color});
      figure.parts.push_back({side + lower, {1, 0.3, 1 + toes}, color});
      figure.joints.push_back({side + bend, side + upper, {0, -0.45, 0}, side + middle, {0, 0.4, 0}});
      figure.joints.push_back({side + end, side + middle, {0, -0.4, 0}, side + lower, {0, 0.15, toes / 2}});
    };
    addLimb("UpperArm", "LowerArm", "Hand", arm, "ElbowJoint", "WristJoint", 0);
    addLimb("UpperLeg", "LowerLeg", "Foot", leg, "KneeJoint", "AnkleJoint", 0.05);
    figure.joints.push_back(
        {side + "ShoulderJoint", "UpperTorso", {out, 0.5, 0}, side + "UpperArm", {-out / 2, 0.15, 0}});
    figure.joints.push_back({side + "HipJoint", "LowerTorso", {out / 2, -0.2, 0}, side + "UpperLeg", {0, 0.45, 0}});
  }
  return figure;
}

const Figure& figureOf(RigType rig) {
  static const Figure R6 = makeR6();
  static const Figure R15 = makeR15();
  return rig == RigType::R6 ? R6 : R15;
}

Vector3 scaleOf(const AvatarDescription& description, RigType rig, std::string_view part) {
  if (rig == RigType::R6) return {1, 1, 1};
  if (part == "Head") return Vector3{1, 1, 1} * description.head;
  const double slim = 1 - 0.15 * description.proportion * description.bodyType;
  const bool isLimb = part != ROOT && !part.ends_with("Torso");
  const double tall = 1 + (isLimb ? 0.2 : 0.1) * description.bodyType;
  return {description.width * slim, description.height * tall, description.depth * slim};
}

Object& childOf(Object& parent, Kind kind, std::string_view name) {
  if (Object* const child = parent.find(name)) return *child;
  const ObjectRef made = create(kind, {Name = std::string(name)});
  made->setParent(&parent);
  return *made;
}

void attach(Object& solid, std::string_view name, const Transform& place) {
  childOf(solid, Kind::Attachment, name).set(Pose = place);
}

// Solids of a thing, on the part that it hangs on, which has this scale.
void putOn(Object& thing, const std::vector<Piece>& pieces, const Socket& socket, Vector3 scale) {
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    const Piece& piece = pieces[i];
    const std::string name = i == 0 ? "Handle" : "Piece" + std::to_string(i);
    const auto grown = [&](Vector3 way) { return length(way * scale); };
    Transform place = piece.place;
    place.position = place.position * scale;
    Object& solid = childOf(thing, Kind::Solid, name);
    solid.set(Extent = piece.extent * Vector3{grown(place.right), grown(place.up), grown(place.back)},
              Tint = piece.cover.color);
    const bool isPlain = piece.cover.second == piece.cover.color;
    setLook(solid, keptLook({.painting = isPlain ? nullptr : paintingOf(piece.cover),
                             .shape = shapeOf(piece.form),
                             .roundness = piece.roundness}));
    attach(solid, socket.name, place.inverse());
  }
  while (thing.children().size() > pieces.size()) thing.children().back()->destroy();
}

void dress(Object& model, const Things& worn, RigType rig, const std::function<Vector3(std::string_view)>& scale) {
  std::vector<const Object*> things;
  for (const Socket& socket : sockets()) {
    const std::string_view part = rig == RigType::R6 ? socket.r6 : socket.r15;
    attach(childOf(model, Kind::Solid, part), socket.name,
           Transform{(rig == RigType::R6 ? socket.onR6 : socket.onR15) * scale(part)});
    const auto found = worn.find(socket.property);
    if (found == worn.end()) continue;
    for (const Shared<Thing>& thing : found->second) {
      const std::vector<Piece> pieces = piecesOf(*thing, worn);
      if (pieces.empty()) continue;
      Object& object = childOf(model, socket.property == "Gear" ? Kind::Tool : Kind::Accessory, thing->id);
      object.set(Source = "kvrassetid://" + thing->id);
      putOn(object, pieces, socket, scale(part));
      things.push_back(&object);
    }
  }
  const std::vector<Object*> children = model.children();
  for (Object* const child : children) {
    const bool isWorn = child->kind() == Kind::Accessory || child->kind() == Kind::Tool;
    if (isWorn && !child->peek(Source).empty() && std::ranges::find(things, child) == things.end()) child->destroy();
  }
}

}  // namespace

RigType rigOf(const Object& model) { return model.find("Torso") ? RigType::R6 : RigType::R15; }

void shapeFigure(Object& model, const AvatarDescription& description, RigType rig, const Things& worn) {
  const Figure& figure = figureOf(rig);
  const auto scale = [&](std::string_view part) {
    const double girth = part == ROOT ? 1 : girthOf(part, worn);
    return scaleOf(description, rig, part) * Vector3{girth, 1, girth};
  };

  Object& root = childOf(model, Kind::Solid, ROOT);
  root.set(Extent = ROOT_SIZE * scale(ROOT), Transparency = 1);
  model.set(Primary = root.ref());
  double leg = 0;
  for (const Part& part : figure.parts) {
    const Vector3 size = part.size * scale(part.name);
    Object& solid = childOf(model, Kind::Solid, part.name);
    solid.set(Extent = size, Tint = description.*part.color);
    setLook(solid, lookOfPart(part.name, worn));
    const bool isOfLeg = part.name.starts_with("Left") && (part.name.ends_with("Leg") || part.name.ends_with("Foot"));
    if (isOfLeg) leg += size.y;
  }
  for (const Joint& joint : figure.joints) {
    attach(childOf(model, Kind::Solid, joint.parent), joint.name, Transform{joint.onParent * scale(joint.parent)});
    attach(childOf(model, Kind::Solid, joint.child), joint.name, Transform{joint.onChild * scale(joint.child)});
  }
  dress(model, worn, rig, scale);

  Object& head = childOf(model, Kind::Solid, "Head");
  childOf(head, Kind::Mesh, "Mesh");
  childOf(head, Kind::Decal, "face");
  childOf(model, Kind::Humanoid, "Humanoid").set(LegHeight = leg);
  rebuildJoints(model);
}

}  // namespace engine
