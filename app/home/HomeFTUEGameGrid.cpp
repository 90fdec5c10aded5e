#include "app/home/HomeFTUEGameGrid.h"

#include "app/games/GameGrid.h"
#include "app/games/TokenRefreshComponent.h"
#include "app/games/reportOpenGameDetail.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/screen/slices.h"
#include "widgets/texts/SectionHeader.h"

namespace app {

using namespace vuxel;
using Constants::GameSortGroups;

void HomeFTUEGameGrid::mapState(const kelta::State& store, Props& props) {
  const std::vector<std::string> sorts = store[slices::GameSortGroups].get(GameSortGroups::HomeGames);
  if (sorts.empty()) return;
  props.sort = store[slices::GameSorts].get(sorts.front());
  props.contents = store[slices::GameSortsContents].get(sorts.front());
  props.formFactor = store[slices::FormFactor];
}

Element HomeFTUEGameGrid::render() {
  const auto report = [this](int index) {
    reportOpenGameDetail(service<Analytics>().EventStream, "home", props.sort.name, props.contents->entries, index);
  };
  std::optional<std::size_t> rows;  // else all
  if (props.formFactor == FormFactor::COMPACT) rows = 4;
  if (props.formFactor == FormFactor::WIDE) rows = 2;
  const Element grid =
      make<GameGrid>({.entries = props.contents ? props.contents->entries : std::vector<GameSortEntry>(),
                      .hasMediumTiles = flags::UniAppGameSortView::useGridMediumTile(),
                      .numberOfRowsToShow = rows,
                      .margin = props.margin,
                      .reportGameDetailOpened = report});
  return Column({Gap = 12, Padding = {props.margin, 0, props.margin, 15}},
                {{"Tokens", make<TokenRefreshComponent>({.sortToRefresh = GameSortGroups::HomeGames})},
                 {"Title", widgets::SectionHeader(props.sort.displayName)},
                 {"Grid", grid}});
}

}  // namespace app
