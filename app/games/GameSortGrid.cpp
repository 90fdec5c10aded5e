#include "app/games/GameSortGrid.h"

#include <algorithm>

#include "app/games/AppGameTile.h"
#include "app/games/GameGrid.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/texts/SectionHeader.h"

namespace app {

using namespace vuxel;

uikivo::GridMetrics GameSortGrid::metrics() const {
  return gameGridMetrics(props.screenWidth, props.margin, flags::UniAppGameSortView::useGridMediumTile());
}

void GameSortGrid::fillRows() {
  if (!props.contents) return;
  const int missing = metrics().itemsPerRow * _rows - props.contents->rowsRequested;
  if (missing > 0) loadMore(std::max(2 * missing, Constants::DEFAULT_GAME_FETCH_COUNT));
}

Element GameSortGrid::renderGrid() {
  return make<GameGrid>({.entries = props.contents->entries,
                         .hasMediumTiles = flags::UniAppGameSortView::useGridMediumTile(),
                         .numberOfRowsToShow = _rows,
                         .margin = props.margin,
                         .source = props.sort.name,
                         .reportGameDetailOpened = _reportOpened,
                         .friendFooterEnabled = props.friendFooterEnabled});
}

Element GameSortGrid::renderSeeAll() {
  constexpr double GAP = 8, ARROW = 16;
  const double room = std::max(props.screenWidth - 2 * props.margin - GAP - ARROW, 0.0);
  const auto look = textLook(font().Header2, theme().TextEmphasis);
  const Element label =
      TextLabel({look, Text = text("Feature.GamePage.ActionSeeAllGameSort", {{"gameSort", props.sort.displayName}}),
                 TextWrap = true, TextXAlignment = Align::Start, FitContent = Axis::XY, MaxSize = {room, 1000}});
  const Element arrow =
      ImageLabel({Size = ARROW, Image = "UniApp/icons/navigation/pushRight_small", ImageColor = theme().TextEmphasis});
  return ImageButton(
      {FitContent = Axis::XY, Padding = {0, 12}, Layout = Arrange::List, FillDirection = Axis::X, Gap = GAP,
       VerticalAlignment = Align::Center, PressTint = false, Activated = [see = _seeAll] { see(); }},
      {{"Text", label}, {"Arrow", arrow}});
}

Element GameSortGrid::render() {
  if (!isShown()) return nothing;
  const double width = metrics().itemWidth;
  const Vector2 tile = {width, heightOfGameTile(width)};
  return Column({Gap = 12, Padding = {props.margin, 0}},
                {{"Title", widgets::SectionHeader(props.sort.displayName)},
                 {"Games", props.contents ? renderGrid() : renderAbsent(tile, 0, std::max(_rows, 1))},
                 {"SeeAll", renderSeeAll()}});
}

}  // namespace app
