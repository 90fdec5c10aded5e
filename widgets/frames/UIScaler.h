#pragma once

#include <utility>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"

namespace widgets {

// Lets a box spring to another scale when it renders, with all that it holds. As a member, `UIScaler _scaler`:
//
//   ImageButton({_pointer.follow(), Scale = _scaler.to(_pointer.isPressed() ? 0.9 : 1)})
class UIScaler {
 public:
  const vuxel::Binding<double>& to(double scale) {
    constexpr vello::Spring SPRING{5, 0.8};
    if (std::exchange(_goal, scale) != scale) _motor.setGoal(scale, SPRING);
    return _scale;
  }

 private:
  double _goal = 1;
  const vuxel::Binding<double> _scale{1};
  vello::Motor _motor{1, [this](double scale) { _scale.set(scale); }};
};

}  // namespace widgets
