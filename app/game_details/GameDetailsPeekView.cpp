#include "app/game_details/GameDetailsPeekView.h"

#include <algorithm>

#include "app/game_details/ActionBar.h"
#include "app/game_details/GameDetails.h"
#include "app/game_details/GameDetailsTopBar.h"
#include "app/game_details/thunks.h"
#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/games/actions.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/sheets/PeekView.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double PEEK_BOTTOM_PADDING = 40;

long countGames(const Route& route) { return std::ranges::count(*route, AppPage::GameDetail, &PageInfo::name); }

// One route for each page and those below it, so that one goes back page by page.
RouteHistory historyOf(const std::vector<PageInfo>& pages) {
  std::vector<Route> routes;
  for (auto end = pages.begin(); end != pages.end(); ++end) routes.push_back(makeRoute({pages.begin(), end + 1}));
  return RouteHistory(routes.begin(), routes.end());
}

}  // namespace

void GameDetailsPeekView::mapState(const kelta::State& store, Props& props) {
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  props.route = currentRoute(store);
  props.viewState = store[slices::GameDetailsPeekView];
  props.status = thunks::FetchGameDetailsPageData.GetFetchingStatus(store, props.universeId);
  props.topBarHeight = GameDetailsTopBar::height(store);
  props.bottomInset = inset.bottom;
  props.width = widthOfGameDetails(store);
  props.isNarrow = props.width < store[slices::ScreenSize].x - inset.left - inset.right;
}

void GameDetailsPeekView::willUnmount() {
  if (countGames(props.route) <= 1) dispatch(actions::SetGameDetailsPeekViewState{PeekViewState::Closed});
  props.onClose();
}

Promise<Done> GameDetailsPeekView::fetch() {
  return thunks::FetchGameDetailsPageData(service<Session>(), props.universeId);
}

void GameDetailsPeekView::report(const char* event) const {
  if (!flags::GetFFlagGameDetailsPeekViewAnalyticsEvents()) return;
  events::gameDetailsPeekViewEvents(service<Analytics>().EventStream, event, props.universeId,
                                    props.source.empty() ? "None" : props.source, props.index > 0 ? props.index : -1);
}

void GameDetailsPeekView::follow(PeekViewState now, PeekViewState before) {
  using enum PeekViewState;
  const PeekViewState stored = props.viewState.value_or(Closed);
  if (now == Brief && stored == Brief) report("SwitchGame");
  if (now == Brief && stored == Closed) report("OpenPeekView");
  dispatch(actions::SetGameDetailsPeekViewState{now});

  const bool isFull = before == Brief && now == Full;
  if (now != Closed && !isFull) return;
  std::vector<PageInfo> pages = *props.route;
  const PageInfo own = pages.back();
  std::erase_if(pages, [](const PageInfo& page) { return page.name == AppPage::GameDetail; });
  if (isFull) pages.push_back(own);
  if (pages.empty()) pages.push_back({.name = AppPage::Home});
  dispatch(thunks::ResetNavigationHistory, historyOf(pages));
  if (isFull) report("GoToFullView");
}

Element GameDetailsPeekView::renderTopBar() {
  constexpr double SHOWN = 0.95;
  if (state.topBarOpacity > SHOWN) return make<GameDetailsTopBar>({.background = theme().BackgroundDefault});
  if (state.topBarOpacity == 0) return nothing;
  return Frame({Size = {WHOLE, props.topBarHeight},
                BackgroundColor = Color(theme().BackgroundDefault, 1 - state.topBarOpacity)});
}

Element GameDetailsPeekView::render() {
  constexpr double HIDDEN_EDGE = 6;  // the sheet's round corners lie below the bar once it is full
  const double margin = marginOfGameDetails(props.width);
  const double brief = props.width + 44, docked = Constants::GameDetails::ActionBarHeight + PEEK_BOTTOM_PADDING;
  const Element content = make<GameDetailsContent>({.universeId = props.universeId,
                                                    .width = props.width,
                                                    .margin = margin,
                                                    .status = props.status,
                                                    .onRetry = [this] { return fetch(); },
                                                    .roomForFailure = brief - docked});
  const PeekViewState stored = props.viewState.value_or(PeekViewState::Closed);
  const Element sheet = make<widgets::PeekView>(
      {.briefViewContentHeight = brief,
       .bottomDockedContainerHeight = docked,
       .bottomDockedContainerContent =
           make<ActionBar>({.universeId = props.universeId, .margin = margin, .bottomPadding = PEEK_BOTTOM_PADDING}),
       .mountAsFullView = stored == PeekViewState::Full || stored == PeekViewState::Extended,
       .mountAnimation = stored == PeekViewState::Closed || stored == PeekViewState::Hidden,
       .viewStateChanged = [this](PeekViewState now, PeekViewState before) { follow(now, before); },
       .briefToFullTransitionPercent =
           [this](double percent) { setState(&GameDetailsPeekViewState::topBarOpacity, percent); },
       .children = {{"Card", content}}});
  const double top = std::max(props.topBarHeight - HIDDEN_EDGE, 0.0);
  // Drawn up, it is a page: what lies beside it on a wide screen fades away.
  const Element beside =
      Frame({Size = WHOLE, BackgroundColor = Color(theme().BackgroundDefault, 1 - state.topBarOpacity),
             Active = state.topBarOpacity == 1});
  const Element below =
      Frame({Position = {0, WHOLE}, Size = {WHOLE, props.bottomInset}, BackgroundColor = theme().BackgroundDefault});
  return Frame(
      {Size = WHOLE},
      {{"Beside", props.isNarrow ? beside : nothing},
       {"Sheet", Frame({At = {HALF, top}, Size = {props.width, WHOLE - top}}, {{"PeekView", sheet}, {"Below", below}})},
       {"TopBar", renderTopBar()}});
}

}  // namespace app
