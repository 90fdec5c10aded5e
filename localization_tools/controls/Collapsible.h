#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace localization_tools {

struct CollapsibleProps {
  std::string title = {};
  Callback<vuxel::Element()> renderContent = {};  // called only while open
  bool growsWithContent = true;                   // off: takes the room of its bar, and the open content hangs below
  bool operator==(const CollapsibleProps&) const = default;
};

struct CollapsibleState {
  bool open = false;
  bool operator==(const CollapsibleState&) const = default;
};

// A bar that opens and closes what stands under it.
class Collapsible final : public vuxel::Component<CollapsibleProps, CollapsibleState> {
  vuxel::Element render() override;
};

}  // namespace localization_tools
