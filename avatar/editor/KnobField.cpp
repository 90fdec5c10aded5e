#include "avatar/editor/KnobField.h"

#include <utility>

#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void KnobField::press(const Input& input) {
  if (_finger || !props.onMoved || (input.kind != InputKind::Touch && input.kind != InputKind::Mouse)) return;
  _finger = input.id;
  props.onHeld(true);
}

void KnobField::drag(const Input& input) const {
  const Vector2 size = _field->get(SizeOnScreen), way = input.position - _field->get(PositionOnScreen);
  if (_finger == input.id && size.x > 0 && size.y > 0) props.onMoved({way.x / size.x, way.y / size.y});
}

void KnobField::release(const Input& input) {
  if (_finger == input.id && !input.isHoverOnly()) letGo();
}

void KnobField::letGo() {
  if (std::exchange(_finger, std::nullopt)) props.onHeld(false);
}

void KnobField::didUpdate(const Props&, const NoState&) {
  if (!props.onMoved) letGo();
}

Element KnobField::render() {
  constexpr double SHADOW = 48;
  const Attributes place = {Position = {props.at.x * WHOLE, props.at.y * WHOLE}, AnchorPoint = {0.5, 0.5}};
  Children children = props.children;
  children.push_back(
      {"Shadow", ImageLabel({Size = SHADOW, place, Image = "AE/Graphic/knobshadow", ImageColor = theme().DropShadow})});
  children.push_back(
      {"Knob", Frame({Size = SHADOW, place, Active = true, InputStart = [this](const Input& input) { press(input); },
                      InputMove = [this](const Input& input) { drag(input); },
                      InputEnd = [this](const Input& input) { release(input); }, props.knobAttributes},
                     {{"Picture", ImageLabel({Size = props.knobSize, At = HALF, Image = props.knobImage})}})});
  return Frame({Ref = _field, props.attributes}, std::move(children));
}

}  // namespace avatar
