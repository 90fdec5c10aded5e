#pragma once

#include <functional>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Element.h"

namespace widgets {

// How far a menu is open: it springs from 0 to 1, and back towards 0 before the menu may go.
class Unfolding {
 public:
  explicit Unfolding(std::function<void()> onClosed);
  void open() { _motor.setGoal(1); }
  void close();
  vuxel::Element guard() const;  // to lie over the menu: takes every tap while that comes or goes

  const vuxel::Binding<double> way{0};

 private:
  vello::Motor _motor;
};

}  // namespace widgets
