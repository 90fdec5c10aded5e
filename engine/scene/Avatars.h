#pragma once

#include <map>
#include <set>
#include <vector>

#include "base/Promise.h"
#include "engine/ObjectRef.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Thing.h"

class Engine;

namespace engine {

// Figures from descriptions. What is asked for is copied at once and begins in a later frame, in the order asked. Each
// thing is put on as soon as it is there; what it takes the place of stays until then.
class Avatars : public TaskOwner {
 public:
  explicit Avatars(Engine& engine) : _engine(engine) {}

  // Both may fail, and answer when everything has arrived or could not be had: such a thing is missing.
  // A new figure comes without what takes long, and that is worth another try.
  // A model without a parent is destroyed when nobody has taken it by the next frame.
  Promise<ObjectRef> buildAvatar(AvatarDescription description, RigType rig = RigType::R15);
  Promise<Done> apply(ObjectRef humanoid, AvatarDescription description);  // the newest one wins, whatever arrives last

  void hold(Object& humanoid, Object& tool);  // in the right hand; a tool held before is destroyed
  void putAwayTools(Object& humanoid);        // they stay, without a parent

  struct Dressed {
    ObjectRef humanoid;
    AvatarDescription description;
    Things worn = {};                    // what is on it now
    std::set<std::string> missing = {};  // what could not be had
    bool isWorthAnotherTry = false;      // for some of it, which the site has not refused
    unsigned turn = 0;
    bool isDue = false;
  };
  const Dressed* dressed(const Object& figure) const;  // null for one that was not made here

 private:
  Dressed* find(const Object* humanoid);
  struct Load {
    std::string id;
    Promise<Shared<Thing>> thing;
  };
  std::vector<Load> load(const AvatarDescription& description);  // begins at once, while whoever asks is there
  Promise<Done> dress(ObjectRef humanoid, AvatarDescription description, std::vector<Load> loads);
  Promise<Done> putOn(ObjectRef humanoid, Load load, unsigned turn);
  void refresh(Dressed& dressed);

  Engine& _engine;
  std::vector<Dressed> _dressed;
  unsigned _lastTurn = 0;
  std::set<std::string> _warnedOf;  // things that are tried again and again
};

}  // namespace engine
