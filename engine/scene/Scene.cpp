#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/scene/Model.h"

namespace engine {

std::size_t Scene::rootCount() const {
  return static_cast<std::size_t>(std::ranges::count_if(_roots, [](const ObjectRef& root) { return bool(root); }));
}

Object& Scene::camera() { return part(_camera, Kind::Camera); }
Object& Scene::lighting() { return part(_lighting, Kind::Lighting); }

Object& Scene::part(ObjectRef& part, Kind kind) {
  if (!part) {
    part = create(kind);
    part->setParent(&world());
  }
  return *part;
}

const Object* Scene::shownWorld() const {
  const Object* const world = _roots[0].get();
  if (!world || !_camera) return nullptr;
  const auto isSeen = [](const Object* solid) { return solid->get(Transparency) < 1; };
  return std::ranges::any_of(solidsOf(*world), isSeen) ? world : nullptr;
}

Object& Scene::root(std::size_t place, std::string_view name) {
  if (!_roots[place]) _roots[place] = _engine.makeRoot(std::string(name), place == 0);
  return *_roots[place];
}

}  // namespace engine
