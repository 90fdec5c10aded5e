#pragma once

#include <string_view>

#include "common/navigation/Page.h"

// What the navigation thunks dispatch; nobody else does.
namespace actions {

struct ApplyNavigateToRoute {
  static constexpr std::string_view type = "ApplyNavigateToRoute";
  Route route;
  bool bypassNavigationLock = false;
};
struct ApplyNavigateBack {
  static constexpr std::string_view type = "ApplyNavigateBack";
  bool bypassNavigationLock = false;
};
struct ApplyResetNavigationHistory {
  static constexpr std::string_view type = "ApplyResetNavigationHistory";
  RouteHistory history;
};
struct ApplySetNavigationLocked {
  static constexpr std::string_view type = "ApplySetNavigationLocked";
  bool locked = false;
};

// Dispatched by whoever waits for something that going back would lose: true before, false after.
struct SetBackNavigationDisabled {
  static constexpr std::string_view type = "SetBackNavigationDisabled";
  bool disabled = false;
};

}  // namespace actions
