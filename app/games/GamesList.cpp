#include "app/games/GamesList.h"

#include "app/frame/Pages.h"
#include "app/games/GameGrid.h"
#include "app/games/GamesDropDownList.h"
#include "app/games/reportOpenGameDetail.h"
#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/toasts/thunks.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"
#include "widgets/texts/NoResults.h"
#include "widgets/texts/SectionHeader.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace app {

using namespace vuxel;
using Constants::GameSortGroups;

namespace {

const PageEntry GAMES_LIST(AppPage::GamesList,
                           [](const PageInfo& page) { return make<GamesList>({.sortName = page.detail}); });

}  // namespace

void GamesList::mapState(const kelta::State& store, Props& props) {
  props.sort = store[slices::GameSorts].get(props.sortName);
  props.contents = store[slices::GameSortsContents].get(props.sortName);
  props.status = thunks::ApiFetchGamesData.GetFetchingStatus(store, props.sortName);
}

void GamesList::init() { _page = lowered(toText(currentRoute(service<kelta::Store>().state())->front().name)); }

void GamesList::didMount() {
  (void)thunks::RefreshExpiringSortTokens(service<Session>(), {GameSortGroups::GamesSeeAll});
  if (!props.contents || props.contents->entries.empty())
    (void)thunks::ApiFetchGamesData(service<Session>(), props.sortName);
}

void GamesList::switchTo(const std::string& sortName, int place) const {
  events::gamesPageInteraction(service<Analytics>().EventStream, _page, "FilterChange", sortName, place);
  dispatch(thunks::NavigateSideways, PageInfo{.name = AppPage::GamesList, .detail = sortName});
}

Element GamesList::render() {
  const auto retry = [this] { return thunks::ApiFetchGamesData(service<Session>(), props.sortName); };
  const Element content =
      make<widgets::LoadingStateWrapper>({.dataStatus = props.contents ? RetrievalStatus::Done : props.status,
                                          .renderOnLoaded = [this] { return renderGames(); },
                                          .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                          .onRetry = retry,
                                          .debugName = "GamesList"});
  return make<widgets::PageWithTopBar>({.children = {{"Loaded", content}}});
}

Element GamesList::renderGames() {
  if (!props.contents) return nothing;  // whose games they were has gone
  const auto refresh = [this] {
    return thunks::RefreshGameSorts(service<Session>(), {GameSortGroups::GamesSeeAll}, props.sortName);
  };
  const auto loadMore = [this] {
    return dispatch(
        thunks::FetchDataWithErrorToasts<Done>,
        thunks::ApiFetchGamesInSort(service<Session>(), props.sortName, true, Constants::DEFAULT_GAME_FETCH_COUNT));
  };
  const auto report = [this](int index) {
    reportOpenGameDetail(service<Analytics>().EventStream, _page, props.sort.name, props.contents->entries, index);
  };
  const bool hasDropDown = !flags::GetFFLagUniAppHideGamesDropDownList() || policy().getGamesDropDownList();
  const auto select = [this](const std::string& sortName, int place) { switchTo(sortName, place); };
  const Element sorts = make<GamesDropDownList>({.selectedSortName = props.sortName, .onSelected = select});
  const Element games = make<GameGrid>(
      {.entries = props.contents->entries, .margin = Constants::GAME_GRID_PADDING, .reportGameDetailOpened = report});
  return make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.refresh = refresh,
                 .attributes = {Gap = 12, Padding = Constants::GAME_GRID_PADDING},
                 .children = {{"Sorts", hasDropDown ? sorts : nothing},
                              {"Title", widgets::SectionHeader(props.sort.displayName)},
                              {"Games", props.contents->entries.empty() ? widgets::NoResults() : games}}},
       .onLoadMore = loadMore,
       .hasMoreRows = props.contents->hasMoreRows});
}

}  // namespace app
