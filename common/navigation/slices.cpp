#include "common/navigation/slices.h"

#include <algorithm>

#include "common/navigation/actions.h"

namespace {
constexpr std::size_t LONGEST_HISTORY = 50;  // its pages stay mounted, and nobody goes back that far
}

const kelta::Slice<NavigationState> slices::Navigation{
    "Navigation",
    {},
    [] { return NavigationState{.history = {makeRoute({{.name = GetDefaultAppPage()}})}}; },
    [](NavigationState now, const actions::ApplyNavigateToRoute& action) {
      const bool isLost = now.navigationLocked && !action.bypassNavigationLock;
      if (isLost || !action.route || action.route->empty()) return now;
      now.history = now.history.append(action.route);
      if (now.history.size() > LONGEST_HISTORY) now.history = now.history.erase(0);
      now.navigationLocked = true;
      return now;
    },
    [](NavigationState now, const actions::ApplyNavigateBack& action) {
      const bool isLost = now.navigationLocked && !action.bypassNavigationLock;
      if (isLost || now.history.size() < 2) return now;
      now.history = now.history.erase(now.history.size() - 1);
      now.navigationLocked = true;
      return now;
    },
    [](NavigationState now, const actions::ApplyResetNavigationHistory& action) {
      if (!action.history.empty()) now.history = action.history;
      return now;
    },
    [](NavigationState now, const actions::ApplySetNavigationLocked& action) {
      now.navigationLocked = action.locked;
      return now;
    },
    // A reset of the store between the two calls must not leave the counter below 0, where the next one would not
    // count.
    [](NavigationState now, const actions::SetBackNavigationDisabled& action) {
      now.backNavigationDisableCounter = std::max(now.backNavigationDisableCounter + (action.disabled ? 1 : -1), 0);
      return now;
    }};

const Route& currentRoute(const kelta::State& state) {
  const RouteHistory& history = state[slices::Navigation].history;
  return history[history.size() - 1];
}

const PageInfo& getCurrentPage(const kelta::State& state) { return currentRoute(state)->back(); }

std::optional<int> getIndexOfTopMostPage(AppPage pageName, const RouteHistory& history) {
  const std::vector<PageInfo>& pages = *history[history.size() - 1];
  for (std::size_t place = pages.size(); place > 0; --place) {
    if (pages[place - 1].name == pageName) return static_cast<int>(place);
  }
  return std::nullopt;
}
