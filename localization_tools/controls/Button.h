#pragma once

#include <string>

#include "packages/vuxel/Pointer.h"

namespace localization_tools {

struct ButtonProps {
  std::string Text = {};
  Length2 Size = {};
  bool Disabled = false;  // only the look: OnClick is still called
  Callback<void()> OnClick = {};
  bool operator==(const ButtonProps&) const = default;
};

class Button final : public vuxel::Component<ButtonProps> {
  vuxel::Element render() override;

  vuxel::Pointer _pointer{*this};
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
