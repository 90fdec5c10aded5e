#include "packages/gamepad/Selected.h"

#include <utility>

namespace gamepad {

Attributes Selected::follow() {
  return {GainedSelection = [this] { turn(true); }, LostSelection = [this] { turn(false); }};
}

void Selected::turn(bool on) {
  if (std::exchange(_isOn, on) != on) _owner.renderAgain();
}

}  // namespace gamepad
