#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct PasswordBoxProps {
  Color fill = {};
  Callback<void(bool wasHidden)> onToggleCallback = {};
  Attributes input = {};  // of the text box; with `ManualFocusRelease` it is for the caller to end the typing
  Attributes attributes = {};
  bool operator==(const PasswordBoxProps&) const = default;
};

struct PasswordBoxState {
  bool isHidden = true;
  bool operator==(const PasswordBoxState&) const = default;
};

// A line to type a password into. Dots stand for it until the eye at its end is tapped, which does not end the typing.
class PasswordBox : public vuxel::Component<PasswordBoxProps, PasswordBoxState> {
  void init() override;
  vuxel::Element render() override;
  void toggle();
  void endTyping(Vector2 tap);

  const ObjectRef _box = ObjectRef::slot(), _input = ObjectRef::slot();
  const vuxel::Binding<double> _height{0};  // the eye's area is as wide
};

}  // namespace widgets
