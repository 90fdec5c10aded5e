#pragma once

#include "packages/vuxel/Component.h"

namespace shell {

struct MoreButtonProps {
  Callback<void()> onPress = {};
  Attributes attributes = {};
  bool operator==(const MoreButtonProps&) const = default;
};

struct MoreButtonState {
  bool isSelected = false;
  bool operator==(const MoreButtonState&) const = default;
};

// Three dots at the right, 50 high: there is more than what is shown.
class MoreButton : public vuxel::Component<MoreButtonProps, MoreButtonState> {
  vuxel::Element render() override;
};

}  // namespace shell
