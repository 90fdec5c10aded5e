#include "engine/scene/Figure.h"

#include <algorithm>
#include <numbers>
#include <vector>

#include "drawing/Cairo.h"
#include "engine/scene/Look.h"
#include "engine/scene/Model.h"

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
                             Color D::*color, const std::string& bend, const std::string& end) {
      figure.parts.push_back({side + upper, {1, 0.9, 1}, color});
      figure.parts.push_back({side + middle, {1, 0.8, 1}, color});
      figure.parts.push_back({side + lower, {1, 0.3, 1}, color});
      figure.joints.push_back({side + bend, side + upper, {0, -0.45, 0}, side + middle, {0, 0.4, 0}});
      figure.joints.push_back({side + end, side + middle, {0, -0.4, 0}, side + lower, {0, 0.15, 0}});
    };
    addLimb("UpperArm", "LowerArm", "Hand", arm, "ElbowJoint", "WristJoint");
    addLimb("UpperLeg", "LowerLeg", "Foot", leg, "KneeJoint", "AnkleJoint");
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

// Clothes and costumes are plain: a colour on what they cover, always the same for one piece.
Color tintOf(const AvatarDescription& description, const Part& part) {
  static const Color CLOTHES[] = {rgb(201, 74, 62),  rgb(52, 120, 196), rgb(236, 178, 52), rgb(74, 148, 98),
                                  rgb(122, 88, 176), rgb(56, 64, 84),   rgb(226, 126, 60), rgb(70, 160, 168)};
  const std::string_view name = part.name;
  if (name == "Head" || name.ends_with("Hand") || name.ends_with("Foot")) return description.*part.color;
  const bool isBelow = name.ends_with("Leg") || name == "LowerTorso";
  for (const char* kind : {isBelow ? "Pants" : "Shirt", isBelow ? "LeftLeg" : "Torso"}) {
    const auto worn = description.assets.find(kind);
    if (worn != description.assets.end() && !worn->second.empty())
      return CLOTHES[std::hash<std::string>()(worn->second) % std::size(CLOTHES)];
  }
  return description.*part.color;
}

Object& childOf(Object& parent, Kind kind, std::string_view name) {
  if (Object* const child = parent.find(name)) return *child;
  const ObjectRef made = create(kind, {Name = std::string(name)});
  made->setParent(&parent);
  return *made;
}

void attach(Object& solid, const std::string& name, Vector3 place) {
  childOf(solid, Kind::Attachment, name).set(Pose = Transform{place});
}

void drawFace(cairo_t* cairo) {
  const auto oval = [cairo](Vector2 middle, Vector2 radius) {
    cairo_save(cairo);
    cairo_translate(cairo, middle.x, middle.y);
    cairo_scale(cairo, radius.x, radius.y);
    cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
    cairo_restore(cairo);
    cairo_fill(cairo);
  };
  for (const double side : {-1.0, 1.0}) {
    cairo_set_source_rgba(cairo, 1, 1, 1, 0.9);
    oval({0.5 + side * 0.17, 0.47}, {0.075, 0.1});
    cairo_set_source_rgb(cairo, 0.17, 0.13, 0.16);
    oval({0.5 + side * 0.165, 0.48}, {0.052, 0.076});
    cairo_set_source_rgb(cairo, 1, 1, 1);
    oval({0.5 + side * 0.165 + 0.017, 0.45}, {0.018, 0.022});
    cairo_set_source_rgba(cairo, 0.94, 0.4, 0.42, 0.35);
    oval({0.5 + side * 0.29, 0.62}, {0.06, 0.035});
  }
  cairo_set_source_rgb(cairo, 0.17, 0.13, 0.16);
  cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
  cairo_set_line_width(cairo, 0.028);
  cairo_arc(cairo, 0.5, 0.6, 0.12, 0.15 * std::numbers::pi, 0.85 * std::numbers::pi);
  cairo_stroke(cairo);
}

}  // namespace

RigType rigOf(const Object& model) { return model.find("Torso") ? RigType::R6 : RigType::R15; }

void shapeFigure(Object& model, const AvatarDescription& description, RigType rig) {
  const Figure& figure = figureOf(rig);
  const auto scale = [&](std::string_view part) { return scaleOf(description, rig, part); };

  Object& root = childOf(model, Kind::Solid, ROOT);
  root.set(Extent = ROOT_SIZE * scale(ROOT), Transparency = 1);
  model.set(Primary = root.ref());
  double leg = 0;
  for (const Part& part : figure.parts) {
    const Vector3 size = part.size * scale(part.name);
    childOf(model, Kind::Solid, part.name).set(Extent = size, Tint = tintOf(description, part));
    const bool isOfLeg = part.name.starts_with("Left") && (part.name.ends_with("Leg") || part.name.ends_with("Foot"));
    if (isOfLeg) leg += size.y;
  }
  for (const Joint& joint : figure.joints) {
    attach(childOf(model, Kind::Solid, joint.parent), joint.name, joint.onParent * scale(joint.parent));
    attach(childOf(model, Kind::Solid, joint.child), joint.name, joint.onChild * scale(joint.child));
  }
  Object& hand = childOf(model, Kind::Solid, rig == RigType::R6 ? "Right Arm" : "RightHand");
  attach(hand, "RightGripAttachment", {0, -hand.get(Extent).y / 2, 0});

  Object& head = childOf(model, Kind::Solid, "Head");
  childOf(head, Kind::Mesh, "Mesh");
  childOf(head, Kind::Decal, "face");
  static const Shared<SolidLook> FACE =
      share(SolidLook{.painting = share(Painting(drawFace, 512)), .roundness = 0.28, .isFrontOnly = true});
  if (!lookOf(head)) setLook(head, FACE);
  childOf(model, Kind::Humanoid, "Humanoid").set(LegHeight = leg);
  rebuildJoints(model);
}

}  // namespace engine
