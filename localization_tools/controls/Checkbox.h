#pragma once

#include <string>

#include "localization_tools/controls/Hovering.h"

namespace localization_tools {

struct CheckboxProps {
  bool Checked = false;  // the owner's: a click changes nothing by itself
  Callback<void()> OnClicked = {};
  bool operator==(const CheckboxProps&) const = default;
};

class Checkbox final : public Hovering<CheckboxProps> {
  vuxel::Element render() override;
};

vuxel::Element LabeledCheckbox(Length2 size, std::string labelText, CheckboxProps checkbox);

}  // namespace localization_tools
