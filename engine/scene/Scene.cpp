#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/Engine.h"

namespace engine {

std::size_t Scene::rootCount() const {
  return static_cast<std::size_t>(std::ranges::count_if(_roots, [](const ObjectRef& root) { return bool(root); }));
}

Object& Scene::root(std::size_t place, std::string_view name) {
  if (!_roots[place]) _roots[place] = _engine.makeRoot(std::string(name), place == 0);
  return *_roots[place];
}

}  // namespace engine
