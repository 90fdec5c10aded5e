#pragma once

#include <string>

#include "packages/vuxel/Pointer.h"

namespace localization_tools {

struct CheckboxProps {
  bool checked = false;  // the owner's: a click changes nothing by itself
  Callback<void()> onClicked = {};
  bool operator==(const CheckboxProps&) const = default;
};

class Checkbox final : public vuxel::Component<CheckboxProps> {
  vuxel::Element render() override;

  vuxel::Pointer _pointer{*this};
};

vuxel::Element LabeledCheckbox(Length2 size, std::string labelText, CheckboxProps checkbox);

}  // namespace localization_tools
