#pragma once

#include <memory>
#include <unordered_map>

#include "engine/Workers.h"
#include "engine/painting/Picture.h"
#include "engine/painting/SceneMesh.h"

class Object;

namespace engine {

// What the scene views show, each drawn anew only when something in it has changed.
class ScenePictures {
 public:
  explicit ScenePictures(Workers& workers);
  ~ScenePictures();
  // What the camera sees of the solids below `stage`: a scene view or the world.
  Shared<Picture> get(const Object& stage, const Object& camera, const SceneLight& light, int width, int height);
  void forgetUnused();  // once a drawn frame

 private:
  struct Made;
  Workers& _workers;
  std::unordered_map<const Object*, Made> _made;
};

}  // namespace engine
