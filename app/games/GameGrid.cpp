#include "app/games/GameGrid.h"

#include <algorithm>

#include "app/games/AppGameTile.h"
#include "common/games/GameCards.h"
#include "common/screen/slices.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"

namespace app {

using namespace vuxel;

void GameGrid::mapState(const kelta::State& store, Props& props) { props.screenWidth = store[slices::ScreenSize].x; }

Element GameGrid::render() {
  constexpr double GAP = Constants::GAME_GRID_CHILD_PADDING, ROW_GAP = 2 * GAP;
  const double room = std::max(props.screenWidth - 2 * props.margin, 0.0);
  const auto metrics = (props.hasMediumTiles ? uikivo::getMediumMetrics : uikivo::getSmallMetrics)(room, GAP);
  const Vector2 size = {metrics.itemWidth, heightOfGameTile(metrics.itemWidth)};
  const auto tile = [this, size](std::size_t i) {
    return make<AppGameTile>({.entry = props.entries[i],
                              .size = size,
                              .index = static_cast<int>(i) + 1,
                              .source = props.source,
                              .reportGameDetailOpened = props.reportGameDetailOpened,
                              .friendFooterEnabled = props.friendFooterEnabled});
  };
  return make<widgets::GridView>({.count = props.entries.size(),
                                  .renderItem = tile,
                                  .itemSize = size,
                                  .gap = {GAP, ROW_GAP},
                                  .numberOfRowsToShow = props.numberOfRowsToShow});
}

}  // namespace app
