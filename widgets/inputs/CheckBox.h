#pragma once

#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace widgets {

struct CheckBoxProps {
  bool selected = false;  // who shows the box keeps this, and turns it when it is activated
  bool enabled = false;
  Callback<void()> onActivated = {};
  Attributes attributes = {};  // its size
  bool operator==(const CheckBoxProps&) const = default;
};

class CheckBox : public vuxel::Component<CheckBoxProps> {
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

}  // namespace widgets
