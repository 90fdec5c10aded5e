#pragma once

#include <memory>

#include "packages/gamepad/Section.h"

namespace gamepad {

struct ButtonListenerProps {
  KeyCode key = KeyCode::ButtonX;
  Callback<void()> onPress = {};
  bool operator==(const ButtonListenerProps&) const = default;
};

// Hears a button for the section that it stands in, unless that has one of its own for it.
class ButtonListener : public vuxel::Component<ButtonListenerProps> {
  vuxel::Element render() override;
  void didMount() override { hear(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override {
    if (previous.key != props.key) hear();
  }
  void hear();

  Section* _section = nullptr;
  std::shared_ptr<const Section::Listener> _listener;
};

}  // namespace gamepad
