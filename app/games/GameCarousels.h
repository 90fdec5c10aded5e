#pragma once

#include <string>
#include <vector>

#include "common/games/GameSorts.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameCarouselsProps {
  Constants::GameSortGroups gameSortGroup = Constants::GameSortGroups::Games;
  std::string page = {};  // "home" or "games", for the reports
  double margin = 24;
  bool friendFooterEnabled = false;
  std::vector<std::string> sorts = {};  // from the store
  bool operator==(const GameCarouselsProps&) const = default;
};

// The sorts of a group, one below the other.
class GameCarousels : public vuxel::Component<GameCarouselsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
