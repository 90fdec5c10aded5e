#include "packages/gamepad/Section.h"

#include <vector>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/Tasks.h"
#include "engine/input/Selection.h"
#include "engine/layout/Layouter.h"

namespace gamepad {

namespace {
std::vector<const ObjectRef*> focused;  // prototype: a service of the engine
}

Section::Section() : _name(engine::guid()) {}
Section::~Section() {
  engine::current().selection().ungroup(_name);
  std::erase(focused, &_frame);
}

void Section::init() {
  listen(engine::current().heartbeat, [this](double) { keepSelection(); });
  _listening = engine::current().selection().listen(_frame, [this](const Input& input) { return press(input); });
}

vuxel::Element Section::render() {
  const Focus* const around = findContext<Focus>();
  _isFocused = props.isFocused && (!around || around->is);
  return vuxel::Frame({Size = WHOLE, props.attributes, Ref = _frame},
                      {{"Focus", vuxel::Provide(Focus{_isFocused}, props.children)}});
}

bool Section::press(const Input& input) {
  if (!_isFocused) return false;
  const auto key = props.keys.find(input.key);
  if (input.state == InputState::Begin) {
    if (key != props.keys.end()) _pressed.insert(input.key);
  } else if (input.state == InputState::End && _pressed.erase(input.key) != 0 && key != props.keys.end()) {
    const Callback<void()> act = key->second;
    act();
    return true;
  }
  return props.isModal || key != props.keys.end();
}

void Section::keepSelection() {
  engine::Selection& selection = engine::current().selection();
  if (std::exchange(_wasFocused, _isFocused) != _isFocused) {
    _pressed.clear();
    std::erase(focused, &_frame);
    if (_isFocused) {
      focused.push_back(&_frame);
      selection.group(_name, _frame, [this](Direction direction) {
        if (props.onLeave) props.onLeave(direction);
      });
    } else {
      selection.ungroup(_name);
    }
  }
  if (!_isFocused || !_frame) {
    _start = {};
    return;
  }
  for (const ObjectRef* const other : focused) {
    if (*other && other != &_frame && (*other)->isInside(*_frame)) return;  // it is further in
  }
  if (std::exchange(_start, props.start) != props.start && props.start) selection.set(_selected = props.start);
  const ObjectRef now = selection.get();
  if (now && now->isInside(*_frame) && engine::isShown(*now) && now->get(Selectable)) {
    _selected = now;
    _place = {now->get(PositionOnScreen), now->get(PositionOnScreen) + now->get(SizeOnScreen)};
    return;
  }
  const bool isBack = _selected && _selected->isLive() && engine::isShown(*_selected) && _selected->get(Selectable) &&
                      _selected->isInside(*_frame);
  selection.set(isBack ? _selected : selection.nearestIn(*_frame, _place));
}

}  // namespace gamepad
