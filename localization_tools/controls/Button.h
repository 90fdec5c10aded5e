#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace localization_tools {

struct ButtonProps {
  std::string Text = {};
  UDim2 Size = {};
  bool Disabled = false;  // only the look: OnClick is still called
  Callback<void()> OnClick = {};
  bool operator==(const ButtonProps&) const = default;
};

struct Hover {
  bool Hovered = false;
  bool operator==(const Hover&) const = default;
};

class Button final : public vuxel::Component<ButtonProps, Hover> {
  vuxel::Element render() override;
};

struct LabeledButtonProps {
  std::string LabelText = {};
  std::string ButtonText = {};
  double LabelWidth = 200, ButtonWidth = 100, Padding = 5, Height = 35;
  bool Disabled = false;
  Callback<void()> OnClick = {};  // not while disabled
};

vuxel::Element LabeledButton(const LabeledButtonProps& props);

}  // namespace localization_tools
