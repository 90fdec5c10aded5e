#pragma once

#include "avatar/wardrobe/OwnershipEvents.h"
#include "avatar/wardrobe/Saver.h"

namespace avatar {

// Looks after what the signed-in user wears, in every program: loads it, saves what changes, and hears of things that
// come and go elsewhere. What could not be loaded is asked for again until it is there.
class Keeper final : public Owner {
 public:
  explicit Keeper(Session& session);
  ~Keeper() override = default;

  void setShown(bool isShown);  // a page with the figure, which begins with what the service has
  void load();                  // for others that show what has been changed on another device

  Saver saver;

 private:
  Session& _session;
  OwnershipEvents _ownership;
  Newest _loads;
  bool _isShown = false;
};

}  // namespace avatar
