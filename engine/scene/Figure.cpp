#include "engine/scene/Figure.h"

#include <algorithm>
#include <vector>

#include "engine/scene/FigurePlan.h"

namespace engine {

namespace {

Object& childOf(Object& parent, Kind kind, std::string_view name) {
  if (Object* const child = parent.find(name)) return *child;
  const ObjectRef made = create(kind, {Name = std::string(name)});
  made->setParent(&parent);
  return *made;
}

void attach(Object& solid, std::string_view name, const Transform& place) {
  childOf(solid, Kind::Attachment, name).set(Pose = place);
}

void shape(Object& solid, const FigurePlan::Solid& plan) {
  solid.set(Extent = plan.extent, Tint = plan.tint, Transparency = 1 - plan.opacity);
  setLook(solid, keptLook(plan.look));
}

void dress(Object& model, const FigurePlan& plan) {
  for (const FigurePlan::Hook& hook : plan.hooks)
    attach(childOf(model, Kind::Solid, hook.solid), hook.name, Transform{hook.place});
  std::vector<const Object*> things;
  for (const auto& [thing, hook, solids] : plan.worn) {
    Object& object = childOf(model, hook.property == "Gear" ? Kind::Tool : Kind::Accessory, thing->id);
    object.set(Source = "kvrassetid://" + thing->id);
    for (const FigurePlan::Solid& part : solids) {
      Object& solid = childOf(object, Kind::Solid, part.name);
      shape(solid, part);
      attach(solid, hook.name, part.place.inverse());
    }
    while (object.children().size() > solids.size()) object.children().back()->destroy();
    things.push_back(&object);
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
  const FigurePlan plan = planOf(description, rig, worn);
  double leg = 0;
  for (const FigurePlan::Solid& part : plan.solids) {
    shape(childOf(model, Kind::Solid, part.name), part);
    const bool isOfLeg = part.name.starts_with("Left") && (part.name.ends_with("Leg") || part.name.ends_with("Foot"));
    if (isOfLeg) leg += part.extent.y;
  }
  model.set(Primary = model.find(plan.solids.front().name)->ref());
  for (const FigurePlan::Joint& joint : plan.joints) {
    attach(childOf(model, Kind::Solid, joint.parent), joint.name, Transform{joint.onParent});
    attach(childOf(model, Kind::Solid, joint.child), joint.name, Transform{joint.onChild});
  }
  dress(model, plan);

  Object& head = childOf(model, Kind::Solid, "Head");
  childOf(head, Kind::Mesh, "Mesh");
  childOf(head, Kind::Decal, "face");
  childOf(model, Kind::Humanoid, "Humanoid").set(LegHeight = leg);
  rebuildJoints(model);
}

}  // namespace engine
