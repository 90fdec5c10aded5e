#pragma once

#include <string_view>
#include <vector>

#include "engine/Values.h"

namespace engine {

struct Part {
  std::string_view form;
  Vector3 extent, place, turn = {};
  std::string_view color = {};  // "": the thing's cover; "1", "2": one of its colours; "#FFD873"
  double roundness = 0.2;
};

// Of things that no pile of forms looks like: "lantern", "duck". Their top is up, and -z ahead. None for what it isn't.
const std::vector<Part>& modelOf(std::string_view shape);

}  // namespace engine
