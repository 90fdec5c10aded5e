#pragma once

#include "engine/Values.h"

namespace shell {

// A stick's place as somebody means it: nothing near the middle, and fine steps before the large ones.
Vector2 stickCurve(Vector2 stick, double deadZone = 0.1);

}  // namespace shell
