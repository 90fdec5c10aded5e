#include "app/frame/AppRouter.h"

#include <algorithm>
#include <map>

#include "app/frame/Pages.h"
#include "app/frame/RootNavigator.h"
#include "app/frame/RouterAnalyticsReporter.h"
#include "app/frame/thunks.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/navigation/AppPageProperties.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "common/users/friends.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

namespace {

constexpr const char* NAME = "AppRouter";  // as the blur and the analytics know it

// Until the next heartbeat the input of this frame is still meant for the old pages.
Promise<Done> releaseNavigationLock(kelta::Store& store) {
  co_await engine::current().heartbeat;
  thunks::SetNavigationLocked(store, false);
  co_return Done{};
}

const Route& currentRouteOf(const NavigationState& navigation) {
  return navigation.history[navigation.history.size() - 1];
}

const PageInfo& currentPageOf(const NavigationState& navigation) { return currentRouteOf(navigation)->back(); }

// What lies below it can still be seen.
bool isSheet(AppPage page) { return page == AppPage::GameDetail && flags::UseGameDetailsPeekView(); }

// The page that says whether the tab bar shows: the one on top, or below those that keep it as it was.
const PageProperties& pageWithTabBar(const Route& route) {
  std::size_t pages = route->size();
  while (pages > 1 && AppPageProperties((*route)[pages - 1].name).overridesAppRouterTabBarControl) --pages;
  return AppPageProperties((*route)[pages - 1].name);
}

// Of the page on top of each. One that lies over others, such as a game's details, comes anew each time it is opened.
std::vector<std::string> keysOf(const std::vector<Route>& routes) {
  std::vector<std::string> keys;
  std::map<std::string, int> visits;
  for (const Route& route : routes) {
    std::string& key = keys.emplace_back(route->back().key());
    if (!AppPageProperties(route->back().name).renderUnderlyingPage) continue;
    if (const int visit = ++visits[key]; visit > 1) key += " " + std::to_string(visit);
  }
  return keys;
}

}  // namespace

void AppRouter::mapState(const kelta::State& store, Props& props) {
  props.navigation = store[slices::Navigation];
  props.homeStatus = thunks::FetchHomePageData.GetFetchingStatus(store);
  props.friendsStatus = friendsStatus(store);
  props.gamesStatus = thunks::FetchGamesPageData.GetFetchingStatus(store);
  props.chatStatus = chat::thunks::FetchChatData.GetFetchingStatus(store);
  props.isLoggedIn = store[slices::AuthenticationStatus] == LoginStatus::LOGGED_IN;
  props.userId = store[slices::LocalUserId];
  props.tabBarVisible = store[slices::TabBarVisible];
  const int* const order = store[slices::ScreenGuiBlur].details.find(NAME);
  props.currentBlurOrder = order ? std::optional(*order) : std::nullopt;
}

bool AppRouter::keepsTabs() const { return props.isLoggedIn || !flags::UniAppStartupEnabled(); }

// The first place of a page counts.
std::vector<AppRouter::Shown> AppRouter::pages() const {
  std::vector<Shown> shown;
  const auto add = [&](const std::string& key, const PageInfo& page, bool isVisible, int displayOrder) {
    const bool isNew = std::ranges::find(shown, key, &Shown::key) == shown.end();
    if (isNew) shown.push_back({key, page, isVisible, displayOrder});
  };

  const std::vector<Route> routes(props.navigation.history.begin(), props.navigation.history.end());
  const std::vector<std::string> keys = keysOf(routes);
  const auto addTop = [&](int place, bool isVisible, int displayOrder) {
    add(keys[place], routes[place]->back(), isVisible, displayOrder);
  };
  const int count = static_cast<int>(routes.size());
  int opaque = count - 1;
  while (opaque >= 0 && AppPageProperties(routes[opaque]->back().name).renderUnderlyingPage) --opaque;
  if (opaque >= 0) addTop(opaque, true, 0);

  const int start = std::max(opaque + 1, count - flags::GetUniAppRenderTransparentPageMaxCount());
  for (int place = start; place < count; ++place) addTop(place, true, place - start + 1);
  for (int place = count - 1; place >= 0; --place) addTop(place, false, 0);

  if (keepsTabs()) {
    for (const AppPage page : props.alwaysRenderedPages) add(std::string(toText(page)), {.name = page}, false, 0);
  }
  return shown;
}

// A user's pages go with them. Where nobody was known before, a page may be signing them in.
void AppRouter::willUpdate(const Props& next) {
  if (!props.userId.empty() && next.userId != props.userId) ++_goneUsers;
}

Element AppRouter::render() {
  return Fragment({{"Pages" + std::to_string(_goneUsers),
                    flags::GetFFlagUniAppUseVuxelNavigation() ? renderNavigator() : renderLayers()},
                   {"RouterAnalyticsReporter",
                    make<RouterAnalyticsReporter>({.currentPage = currentPageOf(props.navigation).name})}});
}

Element AppRouter::renderNavigator() const {
  return make<RootNavigator>({.route = currentRouteOf(props.navigation), .keepsTabs = keepsTabs()});
}

Element AppRouter::renderLayers() const {
  Children children;
  for (const Shown& shown : pages())
    children.push_back({shown.key, makePage(shown.page, {shown.isVisible, shown.displayOrder})});
  return Fragment(std::move(children));
}

void AppRouter::didMount() {
  followPage();
  reportPage();
  loadPage(true);
}

void AppRouter::didUpdate(const Props& previous, const NoState&) {
  followPage();
  const PageInfo& page = currentPageOf(props.navigation);
  const bool isNewlySeen = currentPageOf(previous.navigation).key() != page.key();
  if (isNewlySeen) {
    reportPage();
    const AppPage root = currentRouteOf(props.navigation)->front().name;
    if (page.name == AppPage::Chat)
      events::appStageLoaded(service<Analytics>().EventStream, toText(root), "chatRender");
  }
  // Also where the route is what it was: somebody has gone and come back within a frame.
  if (props.navigation.navigationLocked) (void)dispatch(releaseNavigationLock);
  reportLoaded(previous);
  loadPage(isNewlySeen);
}

// What has failed is asked for again when somebody comes back.
void AppRouter::loadPage(bool isNewlySeen) const {
  if (props.userId.empty()) return;  // the host may show a page before it says whose it is
  const Route& route = currentRouteOf(props.navigation);
  auto shown = route->end() - 1;
  while (isSheet(shown->name) && shown != route->begin()) --shown;  // a link may have opened it with the page below
  const AppPage page = shown->name;
  const auto isMissing = [isNewlySeen](RetrievalStatus status) {
    return status == RetrievalStatus::NotStarted || (isNewlySeen && status == RetrievalStatus::Failed);
  };
  if (page == AppPage::Home && isMissing(props.homeStatus)) (void)thunks::FetchHomePageData(service<Session>());
  if (page == AppPage::Games && isMissing(props.gamesStatus)) (void)thunks::FetchGamesPageData(service<Session>());
}

void AppRouter::followPage() {
  const PageProperties& page = pageWithTabBar(currentRouteOf(props.navigation));
  if (!page.overridesAppRouterTabBarControl && page.tabBarHidden == props.tabBarVisible)
    dispatch(actions::SetTabBarVisible{!page.tabBarHidden});

  if (flags::GetFFlagUniAppUseVuxelNavigation()) return;  // which shades what lies below
  std::optional<int> blurOrder;
  for (const Shown& shown : pages()) {
    const AppPage name = shown.page.name;
    const bool blurs = shown.displayOrder > 0 && !isSheet(name) && AppPageProperties(name).blurUnderlyingPage;
    if (blurs) blurOrder = std::max(blurOrder.value_or(0), shown.displayOrder);
  }
  if (blurOrder != props.currentBlurOrder)
    dispatch(actions::SetScreenGuiBlur{NAME, blurOrder.has_value(), blurOrder.value_or(0)});
}

void AppRouter::reportLoaded(const Props& previous) {
  const auto isLoaded = [](const Props& at, AppPage page, RetrievalStatus Props::*status) {
    return currentPageOf(at.navigation).name == page && at.*status == RetrievalStatus::Done;
  };
  const auto report = [&](AppPage page, RetrievalStatus Props::*status, const char* kind) {
    if (isLoaded(props, page, status) && !isLoaded(previous, page, status))
      engine::current().host().native.actionEnabled(kind);
  };
  if (props.homeStatus != RetrievalStatus::Done) {
    _hasReportedFriends = false;  // it is somebody else's turn
  } else if (props.friendsStatus == RetrievalStatus::Done && !std::exchange(_hasReportedFriends, true)) {
    events::usersFriendsPresenceOnAppStartup(service<kelta::Store>().state(), service<Analytics>());
  }
  report(AppPage::Home, &Props::homeStatus, "HomePageLoaded");
  report(AppPage::Games, &Props::gamesStatus, "GamesPageLoaded");
  report(AppPage::Chat, &Props::chatStatus, "ConversationEntryTap");
}

void AppRouter::reportPage() const {
  if (!flags::UniPageLoadEvent()) return;
  const PageInfo& page = currentPageOf(props.navigation);
  events::uniPageLoad(service<Analytics>().EventStream, NAME, page.name, page.detail);
}

}  // namespace app
