#include "engine/painting/ScenePictures.h"

#include <algorithm>

#include "engine/Object.h"
#include "engine/painting/SceneRaster.h"
#include "engine/scene/Model.h"

namespace engine {

namespace {

struct Shot {
  int width, height;
  Transform camera;
  double fieldOfView;
  SceneLight light;
  std::vector<SceneSolid> solids;
  bool operator==(const Shot&) const = default;
};

bool hasChild(const Object& solid, Kind kind) {
  return std::ranges::any_of(solid.children(), [kind](const Object* child) { return child->kind() == kind; });
}

Shot shotOf(const Object& stage, const Object& camera, const SceneLight& light, int width, int height) {
  Shot shot{width, height, camera.get(Pose), std::clamp(camera.get(FieldOfView), 1.0, 120.0), light, {}};
  for (const Object* const solid : solidsOf(stage)) {
    const double transparency = solid->get(Transparency);
    if (transparency >= 1) continue;
    const bool hasFace = solid->find("face") && hasChild(*solid, Kind::Decal);
    shot.solids.push_back(
        {solid->get(Pose), solid->get(Extent), solid->get(Tint), transparency, hasChild(*solid, Kind::Mesh), hasFace});
  }
  return shot;
}

}  // namespace

struct ScenePictures::Made {
  Shot shot;
  Shared<Picture> picture;
  bool isUsed = true;
};

ScenePictures::ScenePictures(Workers& workers) : _workers(workers) {}
ScenePictures::~ScenePictures() = default;

Shared<Picture> ScenePictures::get(const Object& stage, const Object& camera, const SceneLight& light, int width,
                                   int height) {
  Shot shot = shotOf(stage, camera, light, width, height);
  const auto known = _made.find(&stage);
  if (known != _made.end() && known->second.shot == shot) {
    known->second.isUsed = true;
    return known->second.picture;
  }
  std::vector<SceneBody> bodies;
  for (const SceneSolid& solid : shot.solids) bodies.push_back({trianglesOf(solid, shot.light), solid.transparency});
  auto picture = share(Picture{drawScene(bodies, shot.camera, shot.fieldOfView, width, height, _workers), false});
  _made.insert_or_assign(&stage, Made{std::move(shot), picture});
  return picture;
}

void ScenePictures::forgetUnused() {
  std::erase_if(_made, [](const auto& made) { return !made.second.isUsed; });
  for (auto& [view, made] : _made) made.isUsed = false;
}

}  // namespace engine
