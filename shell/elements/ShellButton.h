#pragma once

#include <string>

#include "packages/gamepad/Selected.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"

namespace shell {

struct ShellButtonProps {
  std::string text = {};
  std::string icon = {};     // at the left edge, and the text right behind it
  Vector2 size = {320, 66};  // it grows with its text
  Callback<void()> onPress = {};
  bool isPlay = false;  // green
  bool isLine = false;  // of a list: at rest there is only its text, at the left
  Attributes attributes = {};
  bool operator==(const ShellButtonProps&) const = default;
};

// Light blue while the gamepad is on it.
class ShellButton : public vuxel::Component<ShellButtonProps> {
  vuxel::Element render() override;

  gamepad::Selected _selected{*this};
};

}  // namespace shell
