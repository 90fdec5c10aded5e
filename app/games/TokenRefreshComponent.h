#pragma once

#include "common/games/GameSorts.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct TokenRefreshComponentProps {
  Constants::GameSortGroups sortToRefresh = Constants::GameSortGroups::Games;
  // From the store.
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of the last fetch
  double nextRefreshTime = 0;
  bool operator==(const TokenRefreshComponentProps&) const = default;
};

// Keeps the tokens of a group's sorts fresh for as long as it is mounted. After a fetch that failed it waits until
// another one has succeeded.
class TokenRefreshComponent : public vuxel::Component<TokenRefreshComponentProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override { return vuxel::nothing; }
  void didMount() override { waitForExpiry(); }
  void didUpdate(const Props&, const vuxel::NoState&) override { waitForExpiry(); }
  void waitForExpiry();
};

}  // namespace app
