#include "app/games/GamesHub.h"

#include "app/frame/Pages.h"
#include "app/frame/thunks.h"
#include "app/games/GameCarousels.h"
#include "common/games/thunks.h"
#include "common/screen/slices.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/scrolling/RefreshScrollingFrame.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace app {

using namespace vuxel;

namespace {
const PageEntry GAMES(AppPage::Games, [](const PageInfo&) { return make<GamesHub>({}); });
}

void GamesHub::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::FetchGamesPageData.GetFetchingStatus(store);
  props.isCompact = store[slices::FormFactor] == FormFactor::COMPACT;
}

Element GamesHub::render() {
  const auto retry = [this] { return thunks::FetchGamesPageData(service<Session>()); };
  const Element content =
      make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                          .renderOnLoaded = [this] { return renderSorts(); },
                                          .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                          .onRetry = retry,
                                          .debugName = "GamesHub"});
  return make<widgets::PageWithTopBar>({.children = {{"Loaded", content}}});
}

Element GamesHub::renderSorts() {
  const double margin = props.isCompact ? 24 : 48;
  const auto refresh = [this] {
    return thunks::RefreshGameSorts(service<Session>(), {Constants::GameSortGroups::Games}, "");
  };
  return make<widgets::RefreshScrollingFrame>(
      {.refresh = refresh,
       .parentAppPage = AppPage::Games,
       .attributes = {Padding = {0, 24, 0, 48}},
       .children = {{"Sorts", make<GameCarousels>({.gameSortGroup = Constants::GameSortGroups::Games,
                                                   .page = AppPage::Games,
                                                   .margin = margin})}}});
}

}  // namespace app
