#pragma once

#include "avatar/wardrobe/Keeper.h"
#include "common/navigation/AppPage.h"

class Analytics;

namespace app {

// Tells the wardrobe's keeper which pages show the avatar, and ends what belongs to one of them.
class AvatarKeeper final : public Owner {
 public:
  AvatarKeeper(Session& session, const Analytics& analytics);

 private:
  void follow(const kelta::State& now, const kelta::State& before);
  void leaveDetails(const kelta::State& now) const;
  void endFullViews(AppPage top) const;

  Session& _session;
  avatar::Keeper _keeper;
};

}  // namespace app
