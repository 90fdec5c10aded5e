#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "engine/ObjectRef.h"
#include "engine/scene/Thing.h"
#include "engine/scene/things/Movement.h"

namespace engine {

// What the 3D scene takes from the site. All of it is data: a script in it becomes an empty folder.
class Assets : public TaskOwner {
 public:
  explicit Assets(Engine& engine) : _engine(engine) {}

  // An asset's objects, without a parent; may fail. They are destroyed when nobody has taken them by the next frame.
  // Worn movements come as sets of animations in a folder "R15Anim", an emote as one animation.
  Promise<ObjectRef> load(std::string assetId);

  Promise<Shared<Thing>> loadThing(std::string assetId);  // something to wear; may fail
  Shared<Thing> thing(const std::string& assetId) const;  // none until it is there
  // What these and all below them need: pictures and animations. Ends after the attempt, whatever came of it.
  Promise<Done> preload(std::vector<ObjectRef> objects);

  // The same for one animation: "kvrassetid://10391", "kvrmovement://WalkAnim" for the client's own.
  Promise<Done> preloadMovement(std::string source);
  Shared<Movement> movement(const std::string& source) const;  // none until it is there

 private:
  Promise<Done> loadMovement(std::string source);
  Promise<Shared<Thing>> fetchThing(std::string assetId);

  Engine& _engine;
  std::map<std::string, Shared<Thing>> _things;
  std::map<std::string, Promise<Shared<Thing>>> _fetching;
  std::map<std::string, Shared<Movement>> _movements;
  std::map<std::string, Promise<Done>> _loading;
};

// What a figure does of itself: folders of animations named "climb", "fall", "idle", "jump", "run", "swim", "swimidle"
// and "walk", and the animation "Tool" of who holds something.
ObjectRef defaultAnimations();
double weightOf(const Object& animation);  // among those of its folder

void destroyUnlessTaken(ObjectRef model);  // looks in the next frame whether it has a parent or a handle

}  // namespace engine
