#include "avatar/classic/Slider.h"

#include <algorithm>
#include <cmath>

#include "common/style/AppStyleProvider.h"
#include "engine/input/Input.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double KNOB = 28, BAR = 4, GRIP = 44;
}

void Slider::press(const Input& input) {
  if (_press || !props.onChanged || (input.kind != InputKind::Touch && input.kind != InputKind::Mouse)) return;
  _press = Press{.finger = input.id, .start = input.position, .value = props.value};
}

void Slider::drag(const Input& input) {
  if (!_press || _press->finger != input.id || !props.onChanged) return;
  const Vector2 way = input.position - _press->start;
  if (!_press->isHeld) {
    if (way == Vector2()) return;
    if (std::abs(way.x) < std::abs(way.y)) return _press.reset();
    _press->isHeld = true;
    if (props.onHeld) props.onHeld(true);
  }
  const double room = _line->get(SizeOnScreen).x - KNOB;
  if (room <= 0) return;
  const double value = std::clamp(_press->value + way.x / room, 0.0, 1.0);
  if (value != props.value) props.onChanged(value);
}

void Slider::release(const Input& input) {
  const bool isHoverOnly = input.kind == InputKind::PointerMove && input.state == InputState::End;
  if (!_press || _press->finger != input.id || isHoverOnly) return;  // a mouse may leave the knob while it drags it
  const bool wasHeld = _press->isHeld;
  _press.reset();
  if (wasHeld && props.onHeld) props.onHeld(false);
}

Element Slider::render() {
  const Color& full = props.onChanged ? theme().SystemPrimaryDefault : theme().TextMuted;
  const Length middle = props.value * (WHOLE - KNOB) + KNOB / 2;
  const Element knob = ImageLabel({Size = KNOB, At = HALF, Image = "AE/Graphic/gr-slider", ImageColor = full});
  return Frame(
      {Ref = _line, Size = {WHOLE, GRIP}, props.attributes},
      {{"Line", Frame({Size = {WHOLE - KNOB, BAR}, At = HALF, BackgroundColor = theme().BackgroundUIContrast})},
       {"Done", Frame({Position = {KNOB / 2, HALF}, AnchorPoint = {0, 0.5}, Size = {middle - KNOB / 2, BAR},
                       BackgroundColor = full})},
       {"Knob", Frame({Size = GRIP, Position = {middle, HALF}, AnchorPoint = {0.5, 0.5}, Active = true,
                       InputStart = [this](const Input& input) { press(input); },
                       InputMove = [this](const Input& input) { drag(input); },
                       InputEnd = [this](const Input& input) { release(input); }},
                      {{"Picture", knob}})}});
}

}  // namespace avatar
