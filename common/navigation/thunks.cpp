#include "common/navigation/thunks.h"

#include "common/navigation/AppPageProperties.h"
#include "common/navigation/actions.h"
#include "common/navigation/slices.h"
#include "packages/kelta/Store.h"

void thunks::navigateToRoute(kelta::Store& store, Route route, bool bypassNavigationLock) {
  store.dispatch(actions::ApplyNavigateToRoute{std::move(route), bypassNavigationLock});
}

void thunks::navigateDown(kelta::Store& store, PageInfo page, bool bypassNavigationLock) {
  std::vector<PageInfo> pages = *currentRoute(store.state());
  const bool isOpen = pages.back().key() == page.key();  // as a sheet, beside which it was tapped again
  if (isOpen && !bypassNavigationLock) return;
  pages.push_back(std::move(page));
  navigateToRoute(store, makeRoute(std::move(pages)), bypassNavigationLock);
}

void thunks::navigateBack(kelta::Store& store, bool bypassNavigationLock) {
  if (store.state()[slices::Navigation].backNavigationDisableCounter > 0) return;
  store.dispatch(actions::ApplyNavigateBack{bypassNavigationLock});
}

// Where the page below was already, the history goes back to that, and what came after it can go.
void thunks::NavigateBackUp(kelta::Store& store) {
  const kelta::State state = store.state();
  const NavigationState& now = state[slices::Navigation];
  std::vector<PageInfo> pages = *currentRoute(state);
  if (now.backNavigationDisableCounter > 0 || now.navigationLocked || pages.size() < 2) return;
  pages.pop_back();
  RouteHistory history = now.history;
  while (!history.empty() && *history[history.size() - 1] != pages) history = history.erase(history.size() - 1);
  if (history.empty()) return NavigateToRoute(store, makeRoute(std::move(pages)));
  ResetNavigationHistory(store, std::move(history));
  SetNavigationLocked(store, true);
}

void thunks::NavigateSideways(kelta::Store& store, PageInfo page) {
  std::vector<PageInfo> pages = *currentRoute(store.state());
  if (pages.back().key() == page.key()) return;  // a step back would lead nowhere
  pages.back() = std::move(page);
  NavigateToRoute(store, makeRoute(std::move(pages)));
}

void thunks::NavigateBackFromNativePageWrapper(kelta::Store& store) {
  const PageInfo page = getCurrentPage(store.state());
  if (page.nativeWrapper || AppPageProperties(page.name).nativeWrapper) NavigateBack(store);
}

void thunks::NavigateBackTo(kelta::Store& store, AppPage page) {
  RouteHistory history = store.state()[slices::Navigation].history;
  while (!history.empty() && history[history.size() - 1]->back().name != page)
    history = history.erase(history.size() - 1);
  if (!history.empty()) ResetNavigationHistory(store, std::move(history));
}

void thunks::ResetNavigationHistory(kelta::Store& store, RouteHistory history) {
  store.dispatch(actions::ApplyResetNavigationHistory{std::move(history)});
}

void thunks::SetNavigationLocked(kelta::Store& store, bool locked) {
  store.dispatch(actions::ApplySetNavigationLocked{locked});
}
