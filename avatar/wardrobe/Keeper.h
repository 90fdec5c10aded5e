#pragma once

#include "avatar/wardrobe/OwnershipEvents.h"
#include "avatar/wardrobe/Saver.h"

namespace avatar {

// Looks after what the signed-in user wears, in every program: loads it, saves what changes, and hears of things that
// come and go elsewhere. What could not be loaded is asked for again until it is there.
class Keeper final : public Owner {
 public:
  using IsSeen = bool (*)(const kelta::State& now);
  Keeper(Session& session, IsSeen isFigureSeen);  // on a page, which begins with what the service has
  ~Keeper() override { _patience.cancel(); }

  Saver saver;

 private:
  void follow(const kelta::State& now, const kelta::State& before);
  void load();
  Promise<Done> insist();

  Session& _session;
  OwnershipEvents _ownership;
  const IsSeen _isFigureSeen;
  bool _isShown = false;
  Newest _loads;
  std::unique_ptr<Busy::Guard> _turn;  // to dress, while the service is asked
  Timer _patience;
};

}  // namespace avatar
