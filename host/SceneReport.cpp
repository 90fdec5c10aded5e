#include "host/SceneReport.h"

#include <algorithm>

#include "base/Json.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace {

Json listOf(Vector3 vector) { return Json::List{vector.x, vector.y, vector.z}; }

Json listOf(Color color) {
  Json::List channels;
  for (const double channel : {color.r, color.g, color.b}) channels.push_back(static_cast<int>(channel * 255 + 0.5));
  return channels;
}

Json wornBy(const engine::Avatars::Dressed& dressed) {
  Json worn = Json::record();
  for (const auto& [property, things] : dressed.worn) {
    Json::List ids;
    for (const auto& thing : things) ids.push_back(thing->id);
    if (!ids.empty()) worn.set(property, ids);
  }
  return worn;
}

Json toJson(const Object& figure, const engine::Scene& scene) {
  const Object* const primary = engine::primaryOf(figure);
  Json report = Json::record({{"name", figure.get(Name)}, {"rig", std::string(toText(engine::rigOf(figure)))}});
  if (primary) {
    const Transform place = primary->get(Pose);
    report.set("position", listOf(place.position));
    report.set("look", listOf(place.back * -1));
  }
  if (const auto* const dressed = scene.avatars.dressed(figure)) {
    const AvatarDescription& look = dressed->description;
    report.set("wears", wornBy(*dressed));
    report.set("missing", Json::List(dressed->missing.begin(), dressed->missing.end()));
    report.set("colors", Json::record({{"head", listOf(look.headColor)},
                                       {"torso", listOf(look.torsoColor)},
                                       {"leftArm", listOf(look.leftArmColor)},
                                       {"rightArm", listOf(look.rightArmColor)},
                                       {"leftLeg", listOf(look.leftLegColor)},
                                       {"rightLeg", listOf(look.rightLegColor)}}));
    report.set("scales", Json::record({{"height", look.height},
                                       {"width", look.width},
                                       {"depth", look.depth},
                                       {"head", look.head},
                                       {"bodyType", look.bodyType},
                                       {"proportion", look.proportion}}));
  }
  Json::List tracks;
  for (const Object* const track : scene.tracks.playing(figure))
    tracks.push_back(Json::record({{"name", track->get(Name)}, {"source", track->get(Source)}}));
  report.set("tracks", tracks);
  return report;
}

// Those that can be seen: others only lend their pose to a picture elsewhere.
void addFigures(const Object& parent, const engine::Scene& scene, Json::List& figures) {
  for (const Object* const child : parent.children()) {
    const auto isSeen = [](const Object* solid) { return solid->get(Transparency) < 1; };
    if (child->kind() == Kind::Model && child->find("Humanoid")) {
      if (std::ranges::any_of(engine::solidsOf(*child), isSeen)) figures.push_back(toJson(*child, scene));
    } else {
      addFigures(*child, scene, figures);
    }
  }
}

}  // namespace

Json sceneReport(Engine& engine) {
  engine::Scene& scene = engine.scene();
  Json::List figures;
  addFigures(scene.world(), scene, figures);
  const Object& camera = scene.camera();
  const Transform pose = camera.get(Pose);
  const Json eye = Json::record({{"position", listOf(pose.position)},
                                 {"look", listOf(pose.back * -1)},
                                 {"fieldOfView", camera.get(FieldOfView)}});
  return Json::record({{"camera", eye}, {"figures", figures}});
}
