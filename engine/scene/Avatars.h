#pragma once

#include "base/Promise.h"
#include "engine/scene/Figure.h"

namespace engine {

// Figures from descriptions. What is asked for is copied at once and answered in a later frame, in the order asked, so
// that nothing older undoes what is newer.
class Avatars {
 public:
  explicit Avatars(Engine& engine) : _engine(engine) {}

  // A model without a parent. It is destroyed when nobody has taken it by the next frame.
  Promise<ObjectRef> buildAvatar(AvatarDescription description, RigType rig = RigType::R15);
  Promise<Done> apply(ObjectRef humanoid, AvatarDescription description);  // may fail, as the one above

  void hold(Object& humanoid, Object& tool);  // in the right hand; a tool held before is destroyed
  void putAwayTools(Object& humanoid);        // they stay, without a parent

 private:
  Engine& _engine;
};

}  // namespace engine
