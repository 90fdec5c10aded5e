#include "app/games/GamesHub.h"

#include "app/frame/Pages.h"
#include "app/frame/slices.h"
#include "app/frame/thunks.h"
#include "app/games/GameCarousels.h"
#include "common/http/Networking.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace app {

using namespace vuxel;

namespace {
const PageEntry ENTRY(AppPage::Games, [](const PageInfo&) { return make<GamesHub>({}); });
}

void GamesHub::mapState(const kelta::State& store, Props& props) {
  props.status = store[slices::Startup].GamesPageDataStatus;
  props.topBarHeight = store[slices::TopBar].topBarHeight;
  props.isCompact = store[slices::FormFactor] == FormFactor::COMPACT;
}

Element GamesHub::render() {
  const auto retry = [this] { return dispatch(thunks::FetchGamesPageData, service<Networking>()); };
  const Element content = make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.status, .renderOnLoaded = _renderSorts, .onRetry = retry, .debugName = "GamesHub"});
  return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault},
               {{"Content", Frame({Position = {0, props.topBarHeight}, Size = {WHOLE, WHOLE - props.topBarHeight}},
                                  {{"Loaded", content}})}});
}

Element GamesHub::renderSorts() {
  const double margin = props.isCompact ? 24 : 48;
  return ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Layout = Arrange::List,
       Padding = {0, 24, 0, 48}},
      {{"Sorts",
        make<GameCarousels>({.gameSortGroup = Constants::GameSortGroups::Games, .page = "games", .margin = margin})}});
}

}  // namespace app
