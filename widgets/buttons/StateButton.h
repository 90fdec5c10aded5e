#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/Enumeration.h"
#include "base/StateTable.h"
#include "packages/vuxel/Component.h"

namespace widgets {

ENUMERATION(ButtonState, Default, Pressed, Hover, Selected, SelectedPressed, Disabled);

struct ButtonColors {
  std::optional<Color> Background = {}, Border = {}, Content = {};
  bool operator==(const ButtonColors&) const = default;
};
using ButtonTheme = std::map<ButtonState, ButtonColors>;  // what is absent is as in `Default`, which names all

struct StateButtonProps {
  ButtonTheme theme = {};
  std::string text = {}, icon = {};
  bool isDisabled = false;
  bool isLoading = false;             // is disabled, and a light runs over it
  Callback<void()> onActivated = {};  // not while it is disabled
  Callback<void(ButtonState from, ButtonState to)> stateChanged = {};
  Attributes textAttributes = {}, iconAttributes = {};
  Attributes attributes = {};
  bool operator==(const StateButtonProps&) const = default;
};

// A button that has a look for each way to use it: under a finger, a mouse, a gamepad.
class StateButton : public vuxel::Component<StateButtonProps> {
 public:
  enum class Event : std::uint8_t {
    StartHover,
    EndHover,
    OnPressed,
    OnReleased,
    OnReleasedHover,  // by the mouse, which is still there
    OnSelectionGained,
    OnSelectionLost,
    Disable,
    Enable
  };

 private:
  void init() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  Attributes follow();

  std::optional<StateTable<ButtonState, Event>> _states;
};

struct ToggleButtonProps {
  bool on = false;
  std::string onIcon = {}, offIcon = {};
  struct {
    ButtonTheme On = {}, Off = {};
  } theme = {};
  StateButtonProps button = {};  // all but its theme and icon
};

// A StateButton that looks another way while it is on.
vuxel::Element ToggleButton(ToggleButtonProps props);

}  // namespace widgets
