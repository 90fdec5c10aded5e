#pragma once

#include <string>

#include "engine/input/Input.h"
#include "packages/vuxel/Component.h"

namespace shell {

struct ButtonHintProps {
  KeyCode key = KeyCode::ButtonX;
  std::string text = {};
  Callback<void()> onPress = {};
  Attributes attributes = {};
  bool operator==(const ButtonHintProps&) const = default;
};

// A button's picture with what it does, and whoever hears it while the gamepad is in the section around.
class ButtonHint : public vuxel::Component<ButtonHintProps> {
  vuxel::Element render() override;
};

}  // namespace shell
