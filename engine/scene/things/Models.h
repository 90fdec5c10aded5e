#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Values.h"

namespace engine {

// One of the solids that data/things.tsv builds a thing from.
struct Part {
  std::string form;
  Vector3 extent, place, turn;
  std::string cover;  // "": the thing's; "1", "2": one of its colours; "dark": the first one in the shade; "#FFD873"
  double roundness = 0.2, opacity = 1;
};

// Their top is up, and -z ahead. None for what isn't there.
const std::vector<Part>& modelOf(std::string_view shape);

}  // namespace engine
