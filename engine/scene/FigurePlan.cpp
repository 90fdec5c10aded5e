#include "engine/scene/FigurePlan.h"

#include "engine/scene/things/Accessories.h"
#include "engine/scene/things/Clothes.h"
#include "engine/scene/things/Forms.h"

namespace engine {

namespace {

constexpr std::string_view ROOT = "HumanoidRootPart";
constexpr Vector3 ROOT_SIZE{2, 2, 1};

using Joint = FigurePlan::Joint;
struct Part {
  std::string name;
  Vector3 size;
  Color AvatarDescription::*color;
};
struct Body {  // at scale 1, upright
  std::vector<Part> parts;
  std::vector<Joint> joints;  // from the root on
};

Body makeR6() {
  using D = AvatarDescription;
  Body body{
      {{"Head", {1.25, 1.1, 1.1}, &D::headColor},
       {"Torso", {2, 2, 1}, &D::torsoColor},
       {"Left Arm", {1, 2, 1}, &D::leftArmColor},
       {"Right Arm", {1, 2, 1}, &D::rightArmColor},
       {"Left Leg", {1, 2, 1}, &D::leftLegColor},
       {"Right Leg", {1, 2, 1}, &D::rightLegColor}},
      {{"RootJoint", std::string(ROOT), {}, "Torso", {}}, {"NeckJoint", "Torso", {0, 1, 0}, "Head", {0, -0.55, 0}}}};
  for (const std::string side : {"Left", "Right"}) {
    const double out = side == "Left" ? -1 : 1;
    body.joints.push_back({side + "ShoulderJoint", "Torso", {out, 0.5, 0}, side + " Arm", {-out / 2, 0.5, 0}});
    body.joints.push_back({side + "HipJoint", "Torso", {out / 2, -1, 0}, side + " Leg", {0, 1, 0}});
  }
  return body;
}

Body makeR15() {
  using D = AvatarDescription;
  Body body{{{"Head", {1.25, 1.1, 1.1}, &D::headColor},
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
      body.parts.push_back({side + upper, {1, 0.9, 1}, color});
      body.parts.push_back({side + middle, {1, 0.8, 1}, color});
      body.parts.push_back({side + lower, {1, 0.3, 1 + toes}, color});
      body.joints.push_back({side + bend, side + upper, {0, -0.45, 0}, side + middle, {0, 0.4, 0}});
      body.joints.push_back({side + end, side + middle, {0, -0.4, 0}, side + lower, {0, 0.15, toes / 2}});
    };
    body.joints.push_back(
        {side + "ShoulderJoint", "UpperTorso", {out, 0.5, 0}, side + "UpperArm", {-out / 2, 0.15, 0}});
    body.joints.push_back({side + "HipJoint", "LowerTorso", {out / 2, -0.2, 0}, side + "UpperLeg", {0, 0.45, 0}});
    addLimb("UpperArm", "LowerArm", "Hand", arm, "ElbowJoint", "WristJoint", 0);
    addLimb("UpperLeg", "LowerLeg", "Foot", leg, "KneeJoint", "AnkleJoint", 0.05);
  }
  return body;
}

const Body& bodyOf(RigType rig) {
  static const Body R6 = makeR6();
  static const Body R15 = makeR15();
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

// Solids of a thing, on a part that has this scale.
std::vector<FigurePlan::Solid> solidsOf(const std::vector<Piece>& pieces, Vector3 scale) {
  std::vector<FigurePlan::Solid> solids;
  for (const Piece& piece : pieces) {
    const auto grown = [&](Vector3 way) { return length(way * scale); };
    Transform place = piece.place;
    place.position = place.position * scale;
    SolidLook look = lookOfCover(piece.cover);
    look.shape = shapeOf(piece.form);
    look.roundness = piece.roundness;
    solids.push_back({solids.empty() ? "Handle" : "Piece" + std::to_string(solids.size()),
                      piece.extent * Vector3{grown(place.right), grown(place.up), grown(place.back)}, piece.cover.color,
                      look, place, piece.opacity});
  }
  return solids;
}

}  // namespace

std::vector<FigurePlan::Solid> solidsOf(const Thing& thing) { return solidsOf(piecesOf(thing, {}), {1, 1, 1}); }

FigurePlan planOf(const AvatarDescription& description, RigType rig, const Things& worn) {
  const Body& body = bodyOf(rig);
  const auto scale = [&](std::string_view part) {
    const double girth = part == ROOT ? 1 : girthOf(part, worn);
    return scaleOf(description, rig, part) * Vector3{girth, 1, girth};
  };
  FigurePlan plan{.joints = body.joints};
  plan.solids.push_back({.name = std::string(ROOT), .extent = ROOT_SIZE * scale(ROOT), .opacity = 0});
  for (const Part& part : body.parts)
    plan.solids.push_back(
        {part.name, part.size * scale(part.name), description.*part.color, lookOfPart(part.name, worn)});
  for (Joint& joint : plan.joints) {
    joint.onParent = joint.onParent * scale(joint.parent);
    joint.onChild = joint.onChild * scale(joint.child);
  }
  for (const Socket& socket : sockets()) {
    const bool isR6 = rig == RigType::R6;
    const std::string_view solid = isR6 ? socket.r6 : socket.r15;
    plan.hooks.push_back({std::string(socket.property), std::string(socket.name), std::string(solid),
                          (isR6 ? socket.onR6 : socket.onR15) * scale(solid)});
    const auto found = worn.find(socket.property);
    if (found == worn.end()) continue;
    for (const Shared<Thing>& thing : found->second) {
      const std::vector<Piece> pieces = piecesOf(*thing, worn);
      if (!pieces.empty()) plan.worn.push_back({thing, plan.hooks.back(), solidsOf(pieces, scale(solid))});
    }
  }
  return plan;
}

std::map<std::string, Transform> FigurePlan::poses(const Turns& turns) const {
  std::map<std::string, Transform> poses = {{solids.front().name, {}}};
  for (const Joint& joint : joints) {
    Transform bend;
    if (const auto turn = turns.find(joint.child); turn != turns.end()) {
      bend = turned(turn->second.turn);
      bend.position = turn->second.shift;
    }
    poses[joint.child] =
        poses.at(joint.parent).of(Transform{joint.onParent}).of(bend).of(Transform{joint.onChild * -1});
  }
  return poses;
}

}  // namespace engine
