#include "widgets/menus/Unfolding.h"

#include "packages/vello/SimpleMotion.h"

namespace widgets {

using namespace vuxel;

Unfolding::Unfolding(std::function<void()> onClosed)
    : _motor(0, [this, onClosed = std::move(onClosed)](double value) {
        constexpr double OUT_OF_SIGHT = 0.05;
        const bool wasSeen = way.get() >= OUT_OF_SIGHT;
        way.set(value);
        if (wasSeen && value < OUT_OF_SIGHT) onClosed();
      }) {}

void Unfolding::close() {
  constexpr double STIFFNESS = 270;
  _motor.setGoal(0, *vello::spring(0, STIFFNESS).spring);
}

Element Unfolding::guard() const {
  constexpr double IN_PLACE = 0.95;
  return ImageButton({Size = WHOLE, PressTint = false, Visible = way.map([](double now) { return now < IN_PLACE; })});
}

}  // namespace widgets
