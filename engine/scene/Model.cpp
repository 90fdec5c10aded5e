#include "engine/scene/Model.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

void addObjects(const Object& parent, Kind kind, std::vector<Object*>& objects) {
  for (Object* const child : parent.children()) {
    if (child->kind() == kind) objects.push_back(child);
    addObjects(*child, kind, objects);
  }
}

const Transform& poseOf(const Object& object) { return *std::get<Boxed<Transform>>(object.value(AttributeId::Pose)); }

struct Placed {
  ObjectRef solid;
  Transform pose;
};

void place(std::vector<Placed> solids) {  // whoever hears of one finds all in their new places
  std::erase_if(solids, [](const Placed& placed) { return !placed.solid->store(Pose.id, toValue(placed.pose)); });
  for (const auto& [solid, pose] : solids) {
    if (solid) solid->fire(changed(Pose));  // a handler may have taken it away
  }
}

Object* attachmentOf(const Object& solid, std::string_view name) {
  const auto& children = solid.children();
  const auto found = std::find_if(children.begin(), children.end(), [name](const Object* child) {
    return child->kind() == Kind::Attachment && child->peek(Name) == name;
  });
  return found == children.end() ? nullptr : *found;
}

}  // namespace

std::vector<Object*> objectsOf(const Object& model, Kind kind) {
  std::vector<Object*> objects;
  addObjects(model, kind, objects);
  return objects;
}

Object* primaryOf(const Object& model) {
  if (Object* const primary = model.get(Primary).get()) return primary;
  const std::vector<Object*> solids = solidsOf(model);
  return solids.empty() ? nullptr : solids.front();
}

Extents extents(const Object& model) {
  const Object* const primary = primaryOf(model);
  if (!primary) return {};
  Transform axes = poseOf(*primary);
  Vector3 low{HUGE_VAL, HUGE_VAL, HUGE_VAL};
  Vector3 high = low * -1;
  for (const Object* const solid : solidsOf(model)) {
    const Transform own = axes.inverse().of(poseOf(*solid));
    const Vector3 half = solid->get(Extent) * 0.5;
    const auto reach = [&](double Vector3::*axis) {
      const double way =
          std::abs(own.right.*axis) * half.x + std::abs(own.up.*axis) * half.y + std::abs(own.back.*axis) * half.z;
      low.*axis = std::min(low.*axis, own.position.*axis - way);
      high.*axis = std::max(high.*axis, own.position.*axis + way);
    };
    reach(&Vector3::x);
    reach(&Vector3::y);
    reach(&Vector3::z);
  }
  axes.position = axes.of((low + high) * 0.5);
  return {axes, high - low};
}

void moveModel(Object& model, const Transform& to) {
  const Object* const primary = primaryOf(model);
  if (!primary) return;
  const Transform before = poseOf(*primary).inverse();
  std::vector<Placed> placed;
  for (const Object* const solid : solidsOf(model)) {
    placed.push_back({solid->ref(), solid == primary ? to : to.of(before.of(poseOf(*solid)))});
  }
  place(std::move(placed));
}

void rebuildJoints(Object& model, const Turns& turns) {
  const Object* const primary = primaryOf(model);
  if (!primary) return;
  std::vector<Object*> loose = solidsOf(model);
  std::erase(loose, primary);
  std::vector<std::pair<const Object*, Transform>> joined = {{primary, poseOf(*primary)}};
  std::vector<Placed> placed;
  for (std::size_t i = 0; i < joined.size(); ++i) {
    const auto [solid, pose] = joined[i];
    for (const Object* const socket : solid->children()) {
      if (socket->kind() != Kind::Attachment) continue;
      const std::string& joint = socket->peek(Name);
      std::erase_if(loose, [&, &pose = pose](const Object* other) {
        const Object* const plug = attachmentOf(*other, joint);
        if (!plug) return false;
        Transform there = pose.of(poseOf(*socket));
        const auto turn = turns.find(other->peek(Name));
        if (turn != turns.end()) {
          Transform bend = turned(turn->second.turn);
          bend.position = turn->second.shift;
          there = there.of(bend);
        }
        joined.emplace_back(other, there.of(poseOf(*plug).inverse()));
        return true;
      });
    }
  }
  for (std::size_t i = 1; i < joined.size(); ++i) placed.push_back({joined[i].first->ref(), joined[i].second});
  // What a tool has beside its handle goes where the handle goes.
  for (const Object* const solid : loose) {
    const Object* const tool = solid->above(Kind::Tool);
    const auto handle = std::find_if(joined.begin() + 1, joined.end(),
                                     [tool](const auto& held) { return tool && held.first->isInside(*tool); });
    if (handle == joined.end()) continue;
    placed.push_back({solid->ref(), handle->second.of(poseOf(*handle->first).inverse().of(poseOf(*solid)))});
  }
  place(std::move(placed));
}

}  // namespace engine
