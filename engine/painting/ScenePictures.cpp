#include "engine/painting/ScenePictures.h"

namespace engine {

Shared<Picture> ScenePictures::get(const Object& view, const Object& camera, const WorldLight& light, int width,
                                   int height) {
  Made& made = _made.try_emplace(&view, Made{WorldPicture(_workers)}).first->second;
  made.isUsed = true;
  // Another picture, so that the screen sees that it has changed.
  if (!made.world.update(view, camera, light, width, height).isEmpty()) made.picture = share(*made.world.picture());
  return made.picture;
}

void ScenePictures::forgetUnused() {
  std::erase_if(_made, [](const auto& made) { return !made.second.isUsed; });
  for (auto& [view, made] : _made) made.isUsed = false;
}

}  // namespace engine
