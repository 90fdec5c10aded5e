#include "packages/gamepad/Section.h"

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"

namespace gamepad {

vuxel::Element Section::render() {
  const Around* const around = findContext<Around>();
  _around = around ? *around : Around();
  return vuxel::Frame({Size = WHOLE, props.attributes, Ref = _frame},
                      {{"Inside", vuxel::Provide(Around{this, props.isFocused && _around.isFocused}, props.children)}});
}

void Section::follow(const ObjectRef& previousStart) {
  if (!(props.start == previousStart)) _isStartAwaited = true;
  const bool isFocused = props.isFocused && _around.isFocused;
  if (_area && isFocused == _isFocused) return;
  _isFocused = isFocused;
  _pressed.clear();
  if (isFocused && props.forgets) {
    _selected = {};
    _place = {};
    _isStartAwaited = true;
  }
  _area = engine::current().selection().add({.frame = _frame,
                                             .isOpen = isFocused,
                                             .press = [this](const Input& input) { return press(input); },
                                             .leave = [this](Direction way) { leave(way); },
                                             .keep = [this] { keepSelection(); }});
}

Press Section::actionOf(KeyCode key) const {
  const auto own = props.keys.find(key);
  if (own != props.keys.end()) return own->second;
  for (const auto& kept : _listeners) {
    const auto listener = kept.lock();
    if (listener && listener->key == key) return listener->act;
  }
  return {};
}

bool Section::press(const Input& input) {
  const Press act = actionOf(input.key);
  if (!act) {
    props.onInput(input);
  } else if (input.state == InputState::Begin) {
    _pressed.insert(input.key);
  } else if (input.state == InputState::End && _pressed.erase(input.key) != 0) {
    act(input);
  }
  return props.isModal || act;
}

void Section::leave(Direction way) {
  const auto own = props.leads.find(way);
  if (own != props.leads.end()) return own->second();
  if (_around.section && !props.isModal) _around.section->leave(way);
}

ObjectRef Section::startBox() const {
  const engine::Selection& selection = engine::current().selection();
  if (!props.start || !props.start->isInside(*_frame)) return {};
  const ObjectRef box = props.start->get(Selectable) ? props.start : selection.nearestIn(*props.start, {});
  return box && selection.canHave(*box, *_frame) ? box : ObjectRef();
}

void Section::keepSelection() {
  engine::Selection& selection = engine::current().selection();
  const ObjectRef now = selection.get();
  const ObjectRef start = _isStartAwaited ? startBox() : ObjectRef();
  if (start) {
    _isStartAwaited = false;
    _selected = start;
  } else if (now && selection.canHave(*now, *_frame)) {
    if (_selected && !(now == _selected)) _isStartAwaited = false;  // the person has gone on
    _selected = now;
  } else if (!_selected || !selection.canHave(*_selected, *_frame)) {
    _selected = selection.nearestIn(*_frame, _place);
  }
  if (_selected) {
    const Vector2 corner = _selected->get(PositionOnScreen);
    _place = {corner, corner + _selected->get(SizeOnScreen)};
  }
  selection.set(_selected);
}

}  // namespace gamepad
