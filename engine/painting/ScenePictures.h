#pragma once

#include <memory>
#include <unordered_map>

#include "engine/Workers.h"
#include "engine/painting/Picture.h"

class Object;

namespace engine {

// What the scene views show, each drawn anew only when something in it has changed.
class ScenePictures {
 public:
  explicit ScenePictures(Workers& workers);
  ~ScenePictures();
  Shared<Picture> get(const Object& view, int width, int height);  // none without a camera
  void forgetUnused();                                             // once a drawn frame

 private:
  struct Made;
  Workers& _workers;
  std::unordered_map<const Object*, Made> _made;
};

}  // namespace engine
