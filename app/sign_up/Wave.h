#pragma once

#include "engine/Object.h"
#include "engine/scene/things/Movement.h"

namespace app {

// How a figure greets: it waves, rests a while, and waves again.
class Wave {
 public:
  void move(Object& figure, double seconds);
  bool isResting() const { return _time == 0 || _time >= _movement.duration; }

 private:
  const engine::Movement _movement = engine::movementOf("Emote", "wave");
  double _time = 0;
};

}  // namespace app
