#include "widgets/menus/Unfolding.h"

#include "packages/vello/SimpleMotion.h"

namespace widgets {

Unfolding::Unfolding(std::function<void()> onClosed)
    : _motor(
          0, [this](double value) { way.set(value); },
          [this, onClosed = std::move(onClosed)] {
            _isOpen = way.get() == 1;
            if (!_isOpen) onClosed();
          }) {}

void Unfolding::close() {
  constexpr double STIFFNESS = 270;
  if (std::exchange(_isOpen, false)) _motor.setGoal(0, *vello::spring(0, STIFFNESS).spring);
}

}  // namespace widgets
