#pragma once

#include "host/text_input/ScreenKeyboard.h"

namespace host {

struct KeyboardPanelState {
  ScreenKeyboardProps keyboard;
  double height = 0;
  bool operator==(const KeyboardPanelState&) const = default;
};

// The keyboard's place on a phone's or tablet's screen. It slides in while a text box has the focus, and tells programs
// of the room that it takes (`Keyboard` in engine/host/Screen.h).
class KeyboardPanel final : public vuxel::Component<vuxel::NoState, KeyboardPanelState> {
  void init() override;
  vuxel::Element render() override;

  void follow();
  void measure();

  const ObjectRef _panel = ObjectRef::slot();
};

}  // namespace host
