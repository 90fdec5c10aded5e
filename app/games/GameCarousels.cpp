#include "app/games/GameCarousels.h"
#include "common/configuration/Features.h"

#include "app/games/GameCarousel.h"
#include "app/games/GameSortGrid.h"
#include "app/games/TokenRefreshComponent.h"
#include "common/games/slices.h"

namespace app {

using namespace vuxel;

void GameCarousels::mapState(const kelta::State& store, Props& props) {
  props.sorts = store[slices::GameSortGroups].get(props.gameSortGroup);
}

Element GameCarousels::render() {
  Children carousels = {{"Tokens", make<TokenRefreshComponent>({.sortToRefresh = props.gameSortGroup})}};
  int place = 0;
  const auto view = flags::UniAppGameSortView::useGameSortGrid() ? make<GameSortGrid> : make<GameCarousel>;
  for (const std::string& sort : props.sorts) {
    carousels.push_back({sort, view({.sortName = sort,
                                     .place = ++place,
                                     .page = props.page,
                                     .margin = props.margin,
                                     .friendFooterEnabled = props.friendFooterEnabled})});
  }
  return Column({Gap = 24}, std::move(carousels));
}

}  // namespace app
