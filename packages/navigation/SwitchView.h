#pragma once

#include <set>

#include "packages/navigation/NavigatorView.h"

namespace navigation {

// The active route of a switch, and those that have been visited, hidden.
class SwitchView : public vuxel::Component<NavigatorViewProps> {
  vuxel::Element render() override;

  std::set<int> _visited;  // places
};

}  // namespace navigation
