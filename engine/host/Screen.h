#pragma once

#include "engine/Live.h"
#include "engine/Values.h"
#include "engine/host/Refusals.h"

namespace engine {

struct Insets {
  double left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Insets&) const = default;
};

class Screen {
 public:
  explicit Screen(const Refusals& refusals)
      : statusBar({}, refusals, "screen.statusBar"),
        bottomBar({}, refusals, "screen.bottomBar"),
        rightBar({}, refusals, "screen.rightBar"),
        navigationBar({}, refusals, "screen.navigationBar"),
        overscan({-1, -1}, refusals, "screen.overscan") {}

  Live<Vector2> viewport{Vector2{1, 1}};  // at most 1 x 1 until real
  HostValue<Vector2> statusBar, bottomBar, rightBar, navigationBar;
  HostValue<Vector2> overscan;  // how much of each side a television shows, 0 to 1; below 0: nobody has set it
  Live<Insets> safeZone{{}};
  Live<Insets> inset{{}};  // the global one: layers keep off it
  Live<double> scale{1};   // pixels for each unit, 1 to 3
  Live<bool> blur{false};
  void setBlur(bool on) { blur.set(on); }
};

class Keyboard {  // on screen
 public:
  Live<bool> visible{false};
  Live<double> top{0}, height{0}, duration{0};
};

}  // namespace engine
