#include "avatar/classic/Slider.h"

#include <algorithm>
#include <cmath>

#include "avatar/classic/look.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace avatar {

using namespace vuxel;

void Slider::press(const Input& input) {
  if (_press || !props.onChanged || (input.kind != InputKind::Touch && input.kind != InputKind::Mouse)) return;
  _press = Press{.finger = input.id, .start = input.position, .value = props.value};
}

void Slider::drag(const Input& input) {
  if (!_press || _press->finger != input.id || !props.onChanged) return;
  const Vector2 way = input.position - _press->start;
  if (!_press->isHeld) {
    constexpr double SLIP = 3;  // px: no hand is steady
    if (std::abs(way.x) < std::max(SLIP, std::abs(way.y))) return;
    _press->isHeld = true;
    if (props.onHeld) props.onHeld(true);
  }
  const double room = _line->get(SizeOnScreen).x - _knob->get(SizeOnScreen).x;
  if (room <= 0) return;
  const double value = std::clamp(_press->value + way.x / room, 0.0, 1.0);
  if (value != props.value) props.onChanged(value);
}

void Slider::release(const Input& input) {
  if (!_press || _press->finger != input.id || input.isHoverOnly()) return;
  const bool wasHeld = _press->isHeld;
  _press.reset();
  if (wasHeld && props.onHeld) props.onHeld(false);
}

void Slider::hearGamepad() {
  if (props.step <= 0) return;
  engine::InputService& service = engine::current().input();
  const auto hear = [this, &service](const Input& input, bool) {
    constexpr double DEAD_ZONE = 0.6, PART = 0.1;  // of all steps, for a push of the stick
    if (input.kind == InputKind::Thumbstick && input.key == KeyCode::Thumbstick1) {
      const double x = service.stick(input.gamepad, 1).x;
      push(std::abs(x) <= DEAD_ZONE ? 0 : std::copysign(std::ceil(PART / props.step) * props.step, x));
    } else if (input.kind == InputKind::GamepadButton) {
      const bool isLeft = input.key == KeyCode::DPadLeft, isRight = input.key == KeyCode::DPadRight;
      push(input.state == InputState::End ? 0 : isLeft ? -props.step : isRight ? props.step : 0);
    }
  };
  _gamepad = {service.began.connect(hear), service.changed.connect(hear), service.ended.connect(hear)};
}

void Slider::push(double way) {
  if (way == std::exchange(_push, way)) return;
  run(slide());
}

Promise<Done> Slider::slide() {
  constexpr double FIRST_PAUSE = 0.5, PAUSE = 0.12;
  const Newest::Turn turn = _sliding.begin();
  for (double pause = FIRST_PAUSE; _push != 0 && props.onChanged; pause = PAUSE) {
    props.onChanged(std::clamp(props.value + _push, 0.0, 1.0));
    co_await engine::wait(pause);
    if (!turn.isCurrent()) break;
  }
  co_return Done{};
}

Element Slider::render() {
  const double size = 28 * unit(), bar = 4 * unit(), grip = 44 * unit(), mark = 8 * unit();
  const Color& full = props.onChanged ? theme().SystemPrimaryDefault : theme().TextDefault;  // opaque, as it overlaps
  const Color& empty = theme().UIDefault;
  const auto placeOf = [size](double value) { return value * (WHOLE - size) + size / 2; };
  const Length middle = placeOf(props.value);
  const Element knob = ImageLabel({Ref = _knob, Size = size, At = HALF, Image = "AE/Graphic/gr-slider",
                                   ImageColor = full, selectable(Mark::Knob), SelectLeft = _knob, SelectRight = _knob,
                                   GainedSelection = [this] { hearGamepad(); },
                                   LostSelection =
                                       [this] {
                                         _gamepad = {};
                                         push(0);
                                       }});
  const Element usual = ImageLabel({Size = mark, Position = {placeOf(props.usual.value_or(0)), HALF},
                                    AnchorPoint = {0.5, 0.5}, Image = "AE/Graphic/gr-slider-default-point",
                                    ImageColor = props.value >= props.usual ? full : empty});
  return Frame({Ref = _line, Size = {WHOLE, grip}, props.attributes},
               {{"Line", Frame({Size = {WHOLE - size, bar}, At = HALF, BackgroundColor = empty})},
                {"Done", Frame({Position = {size / 2, HALF}, AnchorPoint = {0, 0.5}, Size = {middle - size / 2, bar},
                                BackgroundColor = full})},
                {"Usual", props.usual && std::abs(*props.usual - props.value) >= props.step / 2 ? usual : nothing},
                {"Knob", Frame({Size = grip, Position = {middle, HALF}, AnchorPoint = {0.5, 0.5}, Active = true,
                                InputStart = [this](const Input& input) { press(input); },
                                InputMove = [this](const Input& input) { drag(input); },
                                InputEnd = [this](const Input& input) { release(input); }},
                               {{"Picture", knob}})}});
}

}  // namespace avatar
