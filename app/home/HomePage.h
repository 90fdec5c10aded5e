#pragma once

#include "base/Shared.h"
#include "common/http/PerformFetch.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct HomePageProps {  // from the store
  RetrievalStatus status = RetrievalStatus::NotStarted;
  Shared<User> localUser = {};
  bool isOpen = false;  // or a page that was opened from here
  bool isCompact = true;
  bool isFTUE = false;  // there is a single sort of games
  bool operator==(const HomePageProps&) const = default;
};

// The first page: the person, their friends, and the games to go on with. Whoever comes back after a while finds them
// fresh.
class HomePage : public vuxel::Component<HomePageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderColumn();

  double _left = 0;  // when it was
};

}  // namespace app
