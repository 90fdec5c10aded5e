#pragma once

#include <optional>

#include "common/navigation/Page.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

struct NavigationState {
  RouteHistory history = {};
  int backNavigationDisableCounter = 0;  // above 0: nobody goes back
  bool navigationLocked = false;  // until the pages of the last navigation stand: a second tap would meet the old ones
  bool operator==(const NavigationState&) const = default;
};

namespace slices {
extern const kelta::Slice<NavigationState> Navigation;
}

const Route& currentRoute(const kelta::State& state);
const PageInfo& getCurrentPage(const kelta::State& state);

// Where the last page of that name stands in the current route, counted from 1; nothing when it holds none.
std::optional<int> getIndexOfTopMostPage(AppPage pageName, const RouteHistory& history);
