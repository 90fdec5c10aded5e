#include "widgets/menus/Unfolding.h"

#include "packages/vello/SimpleMotion.h"

namespace widgets {

Unfolding::Unfolding(std::function<void()> onClosed)
    : _motor(
          0, [this](double value) { way.set(value); },
          [this, onClosed = std::move(onClosed)] {
            if (_isClosing) onClosed();
          }) {}

void Unfolding::close() {
  constexpr double STIFFNESS = 270;
  if (std::exchange(_isClosing, true)) return;
  _motor.setGoal(0, *vello::spring(0, STIFFNESS).spring);
}

}  // namespace widgets
