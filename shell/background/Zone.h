#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/ObjectRef.h"
#include "engine/Transform.h"

namespace shell {

// One of the small worlds behind the shell, with what moves in it.
struct Zone {
  ObjectRef model;                    // without a parent
  std::vector<Transform> way;         // the camera's
  std::function<void(double)> moved;  // to where all stands, so many seconds after one has come here
};

Zone makeZone(std::string_view name);  // "City", "Space", "Volcano"

}  // namespace shell
