#pragma once

#include <string>
#include <vector>

#include "common/games/GameSorts.h"
#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameCarouselsProps {
  Constants::GameSortGroups gameSortGroup = Constants::GameSortGroups::Games;
  AppPage page = AppPage::Games;  // on which they stand
  double margin = 24;
  bool friendFooterEnabled = false;
  // From the store.
  std::vector<std::string> sorts = {};
  bool isSeen = false;
  bool operator==(const GameCarouselsProps&) const = default;
};

// The sorts of a group, one below the other. Whoever comes back to them, also from a game, finds them loaded anew after
// a while, and what has failed asked for again.
class GameCarousels : public vuxel::Component<GameCarouselsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void renew();
  Promise<Done> loadAnew();

  double _loadedAt = 0;
};

}  // namespace app
