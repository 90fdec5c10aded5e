#include "app/games/GameCarousels.h"

#include "app/games/GameCarousel.h"
#include "app/games/GameSortGrid.h"
#include "app/games/TokenRefreshComponent.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/slices.h"
#include "engine/Tasks.h"

namespace app {

using namespace vuxel;

void GameCarousels::mapState(const kelta::State& store, Props& props) {
  props.sorts = store[slices::GameSortGroups].get(props.gameSortGroup);
  props.isSeen = getCurrentPage(store).name == props.page;
}

void GameCarousels::init() { _loadedAt = engine::now(); }

void GameCarousels::didUpdate(const Props& previous, const NoState&) {
  constexpr double FRESH = 600;  // in seconds
  if (!props.isSeen || previous.isSeen || engine::now() - _loadedAt < FRESH) return;
  _loadedAt = engine::now();
  (void)thunks::RefreshGameSorts(service<Session>(), {props.gameSortGroup}, "");
}

Element GameCarousels::render() {
  Children carousels = {{"Tokens", make<TokenRefreshComponent>({.sortToRefresh = props.gameSortGroup})}};
  const std::string page = lowered(toText(props.page));
  int place = 0;
  const auto view = flags::UniAppGameSortView::useGameSortGrid() ? make<GameSortGrid> : make<GameCarousel>;
  for (const std::string& sort : props.sorts) {
    carousels.push_back({sort, view({.sortName = sort,
                                     .place = ++place,
                                     .page = page,
                                     .margin = props.margin,
                                     .friendFooterEnabled = props.friendFooterEnabled})});
  }
  return Column({Gap = 24}, std::move(carousels));
}

}  // namespace app
