#pragma once

#include "packages/navigation/Navigation.h"
#include "packages/navigation/Navigator.h"
#include "packages/vuxel/Component.h"

namespace navigation {

struct NavigatorViewProps {
  Navigator navigator = {};
  Navigation at = {};  // where somebody stands in it
  bool operator==(const NavigatorViewProps&) const = default;
};

// The component that shows a screen or the screens of a navigator.
vuxel::Element viewOf(const Destination& destination, const Navigation& at, bool hasTopBar = false);

}  // namespace navigation
