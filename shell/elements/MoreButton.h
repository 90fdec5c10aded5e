#pragma once

#include "packages/gamepad/Selected.h"
#include "packages/vuxel/Component.h"

namespace shell {

struct MoreButtonProps {
  Callback<void()> onPress = {};
  Attributes attributes = {};
  bool operator==(const MoreButtonProps&) const = default;
};

// Three dots at the right, 50 high: there is more than what is shown.
class MoreButton : public vuxel::Component<MoreButtonProps> {
  vuxel::Element render() override;

  gamepad::Selected _selected{*this};
};

}  // namespace shell
