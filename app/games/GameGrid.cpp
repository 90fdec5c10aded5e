#include "app/games/GameGrid.h"

#include <algorithm>

#include "app/games/AppFeaturedGameTile.h"
#include "app/games/AppGameTile.h"
#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/screen/slices.h"
#include "widgets/grids/GridView.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double GAP = Constants::GAME_GRID_CHILD_PADDING;
}

uikivo::GridMetrics gameGridMetrics(double screenWidth, double margin, bool hasMediumTiles) {
  const double room = std::max(screenWidth - 2 * margin, 0.0);
  return (hasMediumTiles ? uikivo::getMediumMetrics : uikivo::getSmallMetrics)(room, GAP);
}

void GameGrid::mapState(const kelta::State& store, Props& props) {
  props.screenWidth = store[slices::ScreenSize].x;
  if (props.isSearchResult && !props.entries.empty() && flags::UseFeaturedGameTileInSearch())
    props.isFirstFeatured = store[slices::FeaturedGames].get(props.entries.front().universeId);
}

Child GameGrid::renderCell(std::size_t cell, Vector2 size) {
  if (props.isFirstFeatured && cell == 0) {
    const GameSortEntry& entry = props.entries[0];
    return {entry.universeId,
            make<AppFeaturedGameTile>(
                {.entry = entry, .size = size, .index = 1, .reportGameDetailOpened = props.reportGameDetailOpened})};
  }
  if (props.isFirstFeatured && cell == 1) return {};  // the wide tile lies over it
  const std::size_t i = props.isFirstFeatured ? cell - 1 : cell;
  const GameSortEntry& entry = props.entries[i];
  return {entry.universeId, make<AppGameTile>({.entry = entry,
                                               .size = size,
                                               .index = static_cast<int>(i) + 1,
                                               .source = props.source,
                                               .reportGameDetailOpened = props.reportGameDetailOpened,
                                               .friendFooterEnabled = props.friendFooterEnabled})};
}

Element GameGrid::render() {
  const double width = gameGridMetrics(props.screenWidth, props.margin, props.hasMediumTiles).itemWidth;
  const Vector2 size = {width, heightOfGameTile(width)};
  return make<widgets::GridView>({.count = props.entries.size() + (props.isFirstFeatured ? 1 : 0),
                                  .renderItem = [this, size](std::size_t cell) { return renderCell(cell, size); },
                                  .itemSize = size,
                                  .gap = {GAP, GAP},
                                  .numberOfRowsToShow = props.numberOfRowsToShow,
                                  .attributes = {HorizontalAlignment = Align::Start}});
}

}  // namespace app
