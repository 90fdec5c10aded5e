#include "app/sign_up/ScrollingPicker.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace app {

using namespace vuxel;

namespace {
constexpr vello::Spring SPRING = {.frequency = 2};
}

void ScrollingPicker::init() {
  _target = std::clamp(props.target, 0.0, last());
  _motor.jump(_target);
}

void ScrollingPicker::didUpdate(const Props& previous, const NoState&) {
  const bool isElsewhere = !_press && std::clamp(props.target, 0.0, last()) != _target;
  if (isElsewhere || props.count != previous.count) moveTo(props.target);
}

void ScrollingPicker::moveTo(double index) {
  _target = std::clamp(index, 0.0, last());
  _motor.setGoal(_target, SPRING);
}

void ScrollingPicker::select(double index) {
  if (props.count == 0) return;
  moveTo(std::round(std::clamp(index, 0.0, last())));
  props.onSelected(static_cast<std::size_t>(_target));
  renderAgain();  // back to the target, where this entry is none that can be had
}

void ScrollingPicker::press(const Input& input) {
  if (props.count == 0 || (input.kind != InputKind::Touch && input.kind != InputKind::Mouse)) return;
  _motor.stop();
  const double at = along(input.position);
  _press = Press{.began = engine::current().now(), .start = at, .last = at};
}

void ScrollingPicker::turn(Vector2 notches) {
  _turned += props.isHorizontal && std::abs(notches.x) > std::abs(notches.y) ? notches.x : notches.y;
  const double whole = std::round(_turned);  // so that a mouse's notch counts whatever a touchpad has left
  if (whole == 0) return;
  _turned -= whole;
  select(_target - whole);
}

void ScrollingPicker::drag(const Input& input) {
  if (input.kind == InputKind::Wheel) return turn(input.delta);
  if (!_press || props.entrySize <= 0) return;
  const double at = along(input.position);
  _motor.jump(std::clamp(_middle.get() - (at - _press->last) / props.entrySize, 0.0, last()));
  _press->last = at;
  _press->hasMoved |= std::abs(at - _press->start) > 1.5;
}

void ScrollingPicker::release(const Input& input) {
  constexpr double SWIPE = 0.3, SHORTEST = 0.02;  // in seconds
  if (input.isHoverOnly()) return;
  const auto press = std::exchange(_press, std::nullopt);
  if (!press || props.entrySize <= 0 || !_frame) return;
  const double took = engine::current().now() - press->began;
  if (!press->hasMoved) {  // a tap on the entry that shall come
    const double middle = along(_frame->get(PositionOnScreen)) + along(_frame->get(SizeOnScreen)) / 2;
    const double tapped = _middle.get() + (along(input.position) - middle) / props.entrySize;
    const bool isBeside = tapped < -0.5 || tapped > last() + 0.5;
    return isBeside ? moveTo(_target) : select(tapped);
  }
  // It runs on as far as it would in a while at its speed.
  const double speed = took < SWIPE ? (press->start - press->last) / std::max(took, SHORTEST) : 0;
  select(_middle.get() + speed * SWIPE / props.entrySize);
}

Element ScrollingPicker::render() {
  const double size = props.entrySize;
  const bool isHorizontal = props.isHorizontal;
  Children entries;
  for (std::size_t i = 0; i < props.count; ++i) {
    const auto place = _middle.map([=](double middle) {
      const Length from = HALF + (static_cast<double>(i) - middle - 0.5) * size;
      return isHorizontal ? Length2(from, 0) : Length2(0, from);
    });
    entries.push_back({std::to_string(i + 1),
                       Frame({Position = place, Size = isHorizontal ? Length2(size, WHOLE) : Length2(WHOLE, size)},
                             {{"Entry", props.renderEntry(i)}})});
  }
  return Frame({Ref = _frame, Active = true, ClipsDescendants = props.clips,
                InputStart = [this](const Input& input) { press(input); },
                InputMove = [this](const Input& input) { drag(input); },
                InputEnd = [this](const Input& input) { release(input); }, props.attributes},
               std::move(entries));
}

}  // namespace app
