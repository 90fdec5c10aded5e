#pragma once

#include <string>

#include "packages/gamepad/Selected.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"

namespace shell {

struct ScrollingTextProps {
  std::string text = {};
  Type type = type::DESCRIPTION;
  Callback<void(bool)> onSelectable = {};  // whether it has no room in its box
  ObjectRef above = {};                    // where a push up leads; empty: to what is nearest
  Attributes attributes = {};              // with its size
  bool operator==(const ScrollingTextProps&) const = default;
};

struct ScrollingTextState {
  double hidden = 0, position = 0;  // how much of the text has no room, and how far it is scrolled
  bool operator==(const ScrollingTextState&) const = default;
};

// A long text. If it has no room in its box, the gamepad can select it, and the right stick scrolls it.
class ScrollingText : public vuxel::Component<ScrollingTextProps, ScrollingTextState> {
  void didUpdate(const Props&, const ScrollingTextState& previous) override {
    if ((state.hidden > 0) != (previous.hidden > 0)) props.onSelectable(state.hidden > 0);
  }
  vuxel::Element render() override;
  void measure();

  const ObjectRef _window = ObjectRef::slot();
  gamepad::Selected _selected{*this};
};

}  // namespace shell
