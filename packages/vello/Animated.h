#pragma once

#include <functional>
#include <optional>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"

namespace vello {

// A value that springs to what is rendered; the first one is there at once. As a member, `Animated _scale`:
//
//   ImageButton({_pointer.follow(), Scale = _scale.to(_pointer.isPressed() ? 0.9 : 1)})
class Animated {
 public:
  explicit Animated(Spring spring = {}, std::function<void()> onRested = {})
      : _spring(spring), _onRested(std::move(onRested)) {}
  Animated(const Animated&) = delete;
  Animated& operator=(const Animated&) = delete;

  const vuxel::Binding<double>& to(double goal) { return to(goal, _spring); }
  const vuxel::Binding<double>& to(double goal, Spring spring);

 private:
  const Spring _spring;
  const std::function<void()> _onRested;
  const vuxel::Binding<double> _value{0};
  double _goal = 0;
  std::optional<Motor> _motor;
};

}  // namespace vello
