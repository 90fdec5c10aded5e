#pragma once

#include <unordered_map>

#include "engine/painting/WorldPicture.h"

namespace engine {

// What the scene views show, each drawn anew only when something in it has changed.
class ScenePictures {
 public:
  explicit ScenePictures(Workers& workers) : _workers(workers) {}
  Shared<Picture> get(const Object& view, const Object& camera, const WorldLight& light, int width, int height);
  void forgetUnused();  // once a drawn frame

 private:
  struct Made {
    WorldPicture world;
    Shared<Picture> picture = {};
    bool isUsed = true;
  };
  Workers& _workers;
  std::unordered_map<const Object*, Made> _made;
};

}  // namespace engine
