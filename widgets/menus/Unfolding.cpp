#include "widgets/menus/Unfolding.h"

#include "packages/vello/SimpleMotion.h"

namespace widgets {

using namespace vuxel;

Unfolding::Unfolding(std::function<void()> onClosed)
    : _motor(
          0, [this](double value) { way.set(value); },
          [this, onClosed = std::move(onClosed)] {
            if (way.get() == 0) onClosed();
          }) {}

void Unfolding::close() {
  constexpr double STIFFNESS = 270;
  _motor.setGoal(0, *vello::spring(0, STIFFNESS).spring);
}

Element Unfolding::guard() const {
  return ImageButton({Size = WHOLE, PressTint = false, Visible = way.map([](double now) { return now < 1; })});
}

}  // namespace widgets
