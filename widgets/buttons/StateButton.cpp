#include "widgets/buttons/StateButton.h"

#include "base/Error.h"
#include "engine/input/Input.h"
#include "widgets/buttons/RoundButton.h"

namespace widgets {

using namespace vuxel;

namespace {

using Event = StateButton::Event;
using enum ButtonState;

const StateTable<ButtonState, Event>::Transitions& transitions() {
  static const StateTable<ButtonState, Event>::Transitions TABLE = {
      {Default,
       {{Event::OnPressed, Pressed},
        {Event::StartHover, Hover},
        {Event::OnSelectionGained, Selected},
        {Event::Disable, Disabled}}},
      {Hover,
       {{Event::OnSelectionGained, Selected},
        {Event::OnPressed, Pressed},
        {Event::EndHover, Default},
        {Event::Disable, Disabled}}},
      {Pressed,
       {{Event::OnSelectionGained, SelectedPressed},
        {Event::OnReleased, Default},
        {Event::OnReleasedHover, Hover},
        {Event::Disable, Disabled}}},
      {Selected, {{Event::OnSelectionLost, Default}, {Event::OnPressed, SelectedPressed}, {Event::Disable, Disabled}}},
      {SelectedPressed, {{Event::OnSelectionLost, Default}, {Event::OnReleased, Selected}, {Event::Disable, Disabled}}},
      {Disabled, {{Event::Enable, Default}}}};
  return TABLE;
}

bool isOff(const StateButtonProps& props) { return props.isDisabled || props.isLoading; }

bool isPress(const Input& input) {
  return input.kind == InputKind::Mouse || input.kind == InputKind::Touch || input.key == KeyCode::ButtonA;
}

}  // namespace

void StateButton::init() {
  _states.emplace(isOff(props) ? Disabled : Default, transitions(), [this](ButtonState from, ButtonState to) {
    renderAgain();
    props.stateChanged(from, to);
  });
}

void StateButton::didUpdate(const Props& previous, const NoState&) {
  if (isOff(props) != isOff(previous)) _states->handle(isOff(props) ? Event::Disable : Event::Enable);
}

Attributes StateButton::follow() {
  const auto tell = [this](Event event) { return [this, event] { _states->handle(event); }; };
  const auto begin = [this](const Input& input) {
    if (isPress(input)) _states->handle(Event::OnPressed);
  };
  const auto end = [this](const Input& input) {
    if (input.kind == InputKind::Mouse) {
      _states->handle(Event::OnReleasedHover);
    } else if (isPress(input) || input.kind == InputKind::PointerMove) {
      _states->handle(Event::OnReleased);
    }
  };
  return {PointerEntered = tell(Event::StartHover),
          PointerLeft = tell(Event::EndHover),
          InputStart = begin,
          InputEnd = end,
          GainedSelection = tell(Event::OnSelectionGained),
          LostSelection = tell(Event::OnSelectionLost)};
}

Element StateButton::render() {
  const auto usual = props.theme.find(Default), own = props.theme.find(_states->state());
  if (usual == props.theme.end()) throw Error("Missing default state theme.");
  const auto color = [&](std::optional<Color> ButtonColors::*part) {
    const std::optional<Color>& given = own == props.theme.end() ? std::nullopt : own->second.*part;
    return given ? *given : (usual->second.*part).value();
  };
  const Color content = color(&ButtonColors::Content);
  const auto press = [this] {
    if (_states->state() != Disabled) props.onActivated();
  };
  const Element icon =
      ImageLabel({Size = WHOLE, At = HALF, Image = props.icon, ImageColor = content, props.iconAttributes});
  const Element text = TextLabel(
      {Size = WHOLE, Text = props.text, TextColor = content, FitText = true, MaxTextSize = 24, props.textAttributes});
  return RoundButton(
      {.fill = color(&ButtonColors::Background),
       .border = color(&ButtonColors::Border),
       .isLoading = props.isLoading,
       .attributes = {follow(), Activated = press, props.attributes},
       .children = {{"Icon", props.icon.empty() ? nothing : icon}, {"Text", props.text.empty() ? nothing : text}}});
}

Element ToggleButton(ToggleButtonProps props) {
  props.button.theme = props.on ? props.theme.On : props.theme.Off;
  props.button.icon = props.on ? props.onIcon : props.offIcon;
  return make<StateButton>(std::move(props.button));
}

}  // namespace widgets
