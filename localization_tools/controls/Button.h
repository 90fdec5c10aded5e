#pragma once

#include <string>

#include "packages/vuxel/Pointer.h"

namespace localization_tools {

struct ButtonProps {
  std::string text = {};
  Length2 size = {};
  bool disabled = false;  // only the look: OnClick is still called
  Callback<void()> onClick = {};
  bool operator==(const ButtonProps&) const = default;
};

class Button final : public vuxel::Component<ButtonProps> {
  vuxel::Element render() override;

  vuxel::Pointer _pointer{*this};
};

struct LabeledButtonProps {
  std::string labelText = {};
  std::string buttonText = {};
  double labelWidth = 200, buttonWidth = 100, padding = 5, height = 35;
  bool disabled = false;
  Callback<void()> onClick = {};  // not while disabled
};

vuxel::Element LabeledButton(const LabeledButtonProps& props);

}  // namespace localization_tools
