#pragma once

#include <cstdint>

#include "engine/Values.h"

namespace engine {

// The platform's colours for bodies, by their numbers (data/body_colors.tsv). Black for an unknown one.
Color paletteColor(std::int64_t number);

}  // namespace engine
