#pragma once

#include "avatar/figure/Shot.h"
#include "engine/Transform.h"

class Object;

namespace avatar {

struct Framing {  // how the world's camera stands
  Transform pose;
  double fieldOfView = 50;  // upright, in degrees
  bool operator==(const Framing&) const = default;
};

struct StageView {  // what of the screen belongs to the figure
  Vector2 screen = {};
  double topBarHeight = 0;
  bool isTenFoot = false;  // a television shows it in the middle
  bool operator==(const StageView&) const = default;
};

// Brings what the shot is about to where the page leaves room for it: above the list, or beside it on a turned screen.
Framing framingOf(const Shot& shot, const Object& figure, const StageView& view);

}  // namespace avatar
