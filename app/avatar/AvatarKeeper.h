#pragma once

#include "avatar/wardrobe/OwnershipEvents.h"
#include "avatar/wardrobe/Saver.h"
#include "common/navigation/AppPage.h"

class Analytics;

namespace app {

// What the app does for the user's avatar as long as it runs, whatever page is open.
class AvatarKeeper final : public Owner {
 public:
  AvatarKeeper(Session& session, const Analytics& analytics);

 private:
  void follow(const kelta::State& now, const kelta::State& before);
  void leaveDetails(const kelta::State& now) const;
  void endFullViews(AppPage top) const;

  Session& _session;
  avatar::Saver _saver;
  avatar::OwnershipEvents _ownership;
};

}  // namespace app
