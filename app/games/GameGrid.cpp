#include "app/games/GameGrid.h"

#include <algorithm>

#include "app/games/AppGameTile.h"
#include "common/games/GameCards.h"
#include "common/screen/slices.h"
#include "widgets/grids/GridView.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double GAP = Constants::GAME_GRID_CHILD_PADDING, ROW_GAP = 2 * GAP;
}

uikivo::GridMetrics gameGridMetrics(double screenWidth, double margin, bool hasMediumTiles) {
  const double room = std::max(screenWidth - 2 * margin, 0.0);
  return (hasMediumTiles ? uikivo::getMediumMetrics : uikivo::getSmallMetrics)(room, GAP);
}

void GameGrid::mapState(const kelta::State& store, Props& props) { props.screenWidth = store[slices::ScreenSize].x; }

Element GameGrid::render() {
  const double width = gameGridMetrics(props.screenWidth, props.margin, props.hasMediumTiles).itemWidth;
  const Vector2 size = {width, heightOfGameTile(width)};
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
                                  .numberOfRowsToShow = props.numberOfRowsToShow,
                                  .attributes = {HorizontalAlignment = Align::Start}});
}

}  // namespace app
