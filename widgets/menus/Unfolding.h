#pragma once

#include <functional>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"

namespace widgets {

// How far a menu is open: it springs from 0 to 1, and back to 0 before the menu may go. Until it is quite open nothing
// closes it: that would be the second half of a double tap.
class Unfolding {
 public:
  explicit Unfolding(std::function<void()> onClosed);
  void open() { _motor.setGoal(1); }
  void close();
  bool isOpen() const { return _isOpen; }

  const vuxel::Binding<double> way{0};

 private:
  bool _isOpen = false;
  vello::Motor _motor;
};

}  // namespace widgets
