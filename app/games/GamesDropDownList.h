#pragma once

#include <string>
#include <vector>

#include "common/games/GameSort.h"
#include "common/games/GameSorts.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GamesDropDownListProps {
  Constants::GameSortGroups sortCategory = Constants::GameSortGroups::GamesSeeAll;
  std::string selectedSortName = {};                                       // stands last if the group lacks it
  Callback<void(const std::string& sortName, int place)> onSelected = {};  // its place in the list, counted from 1
  std::vector<GameSort> sorts = {};                                        // from the store
  bool operator==(const GamesDropDownListProps&) const = default;
};

// Chooses one of a group's sorts. A press asks for those that could not be had before.
class GamesDropDownList : public vuxel::Component<GamesDropDownListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
