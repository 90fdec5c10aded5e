#include "avatar/classic/Slider.h"

#include <algorithm>

#include "common/style/AppStyleProvider.h"
#include "engine/input/Input.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double KNOB = 28, BAR = 4;
}

void Slider::move(const Input& input) {
  const double room = _line->get(SizeOnScreen).x - KNOB;
  if (room <= 0) return;
  const double way = input.position.x - _line->get(PositionOnScreen).x - KNOB / 2;
  const double value = std::clamp(way / room, 0.0, 1.0);
  if (value != props.value) props.onChanged(value);
}

Element Slider::render() {
  const Color& full = theme().SystemPrimaryDefault;
  const Length middle = props.value * (WHOLE - KNOB) + KNOB / 2;
  const auto hear = [this](const Input& input) { move(input); };
  return Frame(
      {Ref = _line, Size = {WHOLE, 44}, Active = true, InputStart = hear, InputMove = hear, props.attributes},
      {{"Line", Frame({Size = {WHOLE - KNOB, BAR}, At = HALF, BackgroundColor = theme().BackgroundUIContrast})},
       {"Done", Frame({Position = {KNOB / 2, HALF}, AnchorPoint = {0, 0.5}, Size = {middle - KNOB / 2, BAR},
                       BackgroundColor = full})},
       {"Knob", ImageLabel({Size = KNOB, Position = {middle, HALF}, AnchorPoint = {0.5, 0.5},
                            Image = "AE/Graphic/gr-slider", ImageColor = full})}});
}

}  // namespace avatar
