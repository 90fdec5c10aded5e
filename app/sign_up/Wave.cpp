#include "app/sign_up/Wave.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Model.h"

namespace app {

void Wave::move(Object& figure, double seconds) {
  constexpr double REST = 1.5;  // between two waves
  _time = std::fmod(_time + seconds, _movement.duration + REST);
  engine::rebuildJoints(figure, _movement.at(std::min(_time, _movement.duration)));
}

}  // namespace app
