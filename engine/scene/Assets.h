#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "engine/ObjectRef.h"
#include "engine/Values.h"
#include "engine/scene/Model.h"

namespace engine {

// How joints turn over time.
class Movement {
 public:
  struct Key {
    double time = 0;
    Vector3 turn;  // in degrees
  };
  Turns at(double time) const;

  double duration = 1;
  std::map<std::string, std::vector<Key>> keys;  // by the solid that turns, in order of time
};

// What the 3D scene takes from the site. All of it is data: a script in it becomes an empty folder.
class Assets : public TaskOwner {
 public:
  explicit Assets(Engine& engine) : _engine(engine) {}

  // An asset's objects, without a parent; may fail. They are destroyed when nobody has taken them by the next frame.
  Promise<ObjectRef> load(std::string assetId);
  // What these and all below them need: pictures and animations. Ends after the attempt, whatever came of it.
  Promise<Done> preload(std::vector<ObjectRef> objects);

  Promise<Done> preloadMovement(std::string source);           // the same for one animation
  Shared<Movement> movement(const std::string& source) const;  // none until it is there

 private:
  Promise<Done> loadMovement(std::string source);

  Engine& _engine;
  std::map<std::string, Shared<Movement>> _movements;
  std::map<std::string, Promise<Done>> _loading;
};

void destroyUnlessTaken(ObjectRef model);  // looks in the next frame whether it has a parent or a handle

}  // namespace engine
