#pragma once

#include "engine/Object.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Avatars.h"
#include "engine/scene/Tracks.h"

namespace engine {

// The 3D scene: right-handed, y up, front is -z. Its objects are those of the screen, of other kinds.
class Scene {
 public:
  explicit Scene(Engine& engine) : avatars(engine), assets(engine), tracks(engine), _engine(engine) {}

  // The three roots are made when they are first asked for. Only what is in the world is live.
  Object& world() { return root(0, "World"); }
  Object& sharedStorage() { return root(1, "SharedStorage"); }
  Object& hiddenStorage() { return root(2, "HiddenStorage"); }
  std::size_t rootCount() const;

  // What it sees of the world is drawn behind all layers.
  Object& camera();
  Object& lighting();
  const Object* shownWorld() const;  // null while nothing is to be seen there

  Avatars avatars;
  Assets assets;
  Tracks tracks;

 private:
  Object& part(ObjectRef& part, Kind kind);
  Object& root(std::size_t place, std::string_view name);

  Engine& _engine;
  std::array<ObjectRef, 3> _roots;
  ObjectRef _camera, _lighting;
};

}  // namespace engine
