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
  pages.push_back(std::move(page));
  navigateToRoute(store, makeRoute(std::move(pages)), bypassNavigationLock);
}

void thunks::navigateBack(kelta::Store& store, bool bypassNavigationLock) {
  if (store.state()[slices::Navigation].backNavigationDisableCounter > 0) return;
  store.dispatch(actions::ApplyNavigateBack{bypassNavigationLock});
}

void thunks::NavigateBackUp(kelta::Store& store) {
  const kelta::State state = store.state();
  std::vector<PageInfo> pages = *currentRoute(state);
  if (state[slices::Navigation].backNavigationDisableCounter > 0 || pages.size() < 2) return;
  pages.pop_back();
  NavigateToRoute(store, makeRoute(std::move(pages)));
}

void thunks::NavigateSideways(kelta::Store& store, PageInfo page) {
  std::vector<PageInfo> pages = *currentRoute(store.state());
  pages.back() = std::move(page);
  NavigateToRoute(store, makeRoute(std::move(pages)));
}

void thunks::NavigateBackFromNativePageWrapper(kelta::Store& store) {
  const PageInfo page = getCurrentPage(store.state());
  if (page.nativeWrapper || AppPageProperties(page.name).nativeWrapper) NavigateBack(store);
}

void thunks::ResetNavigationHistory(kelta::Store& store, RouteHistory history) {
  store.dispatch(actions::ApplyResetNavigationHistory{std::move(history)});
}

void thunks::SetNavigationLocked(kelta::Store& store, bool locked) {
  store.dispatch(actions::ApplySetNavigationLocked{locked});
}
