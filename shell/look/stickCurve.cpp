#include "shell/look/stickCurve.h"

#include <algorithm>
#include <cmath>

namespace shell {

Vector2 stickCurve(Vector2 stick, double deadZone) {
  const auto curved = [deadZone](double value) {
    constexpr double UPPER = 0.35, LOWER = 0.8;
    const double x = std::clamp((1 + deadZone) * (2 * std::abs(value) - 1) - deadZone, -1.0, 1.0);
    const double y = x >= 0 ? UPPER * x / (UPPER - x + 1) : LOWER * x / (LOWER + x + 1);
    return std::copysign(std::clamp(y / 2 + 0.5, 0.0, 1.0), value);
  };
  return {curved(stick.x), curved(stick.y)};
}

}  // namespace shell
