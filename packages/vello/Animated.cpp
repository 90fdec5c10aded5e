#include "packages/vello/Animated.h"

#include <utility>

namespace vello {

const vuxel::Binding<double>& Animated::to(double goal, Spring spring) {
  const bool isOther = std::exchange(_goal, goal) != goal;
  if (!_motor) {
    _value.set(goal);
    _motor.emplace(
        goal, [this](double value) { _value.set(value); }, _onRested);
  } else if (isOther) {
    _motor->setGoal(goal, spring);
  }
  return _value;
}

}  // namespace vello
