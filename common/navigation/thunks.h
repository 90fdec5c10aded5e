#pragma once

#include <utility>

#include "common/navigation/Page.h"

namespace kelta {
class Store;
}

// How pages change. A component writes `dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, ...})`.
//
// Until the pages of one navigation stand, the next ones are dropped: a second tap would have met the old pages. What
// comes from the host, at any time, passes `true` for `bypassNavigationLock` and is never lost.
namespace thunks {

void navigateToRoute(kelta::Store& store, Route route, bool bypassNavigationLock);
void navigateDown(kelta::Store& store, PageInfo page, bool bypassNavigationLock);
void navigateBack(kelta::Store& store, bool bypassNavigationLock);

inline constexpr auto NavigateToRoute = [](kelta::Store& store, Route route, bool bypassNavigationLock = false) {
  navigateToRoute(store, std::move(route), bypassNavigationLock);
};
inline constexpr auto NavigateDown = [](kelta::Store& store, PageInfo page, bool bypassNavigationLock = false) {
  navigateDown(store, std::move(page), bypassNavigationLock);
};
inline constexpr auto NavigateBack = [](kelta::Store& store, bool bypassNavigationLock = false) {
  navigateBack(store, bypassNavigationLock);
};

void NavigateBackUp(kelta::Store& store);                     // Android's "up": to the page below, whatever came before
void NavigateSideways(kelta::Store& store, PageInfo page);    // in place of the page on top
void NavigateBackFromNativePageWrapper(kelta::Store& store);  // only while a screen of the host is the current page

void NavigateBackTo(kelta::Store& store, AppPage page);  // through all that came after it, if one can go back to it
void ResetNavigationHistory(kelta::Store& store, RouteHistory history);
void SetNavigationLocked(kelta::Store& store, bool locked);

}  // namespace thunks
