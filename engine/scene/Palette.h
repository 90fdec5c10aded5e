#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/Values.h"

namespace engine {

// The platform's colours for bodies (data/body_colors.tsv).
constexpr std::int64_t DEFAULT_COLOR = 194;
Color paletteColor(std::int64_t number);                           // black for an unknown one
std::optional<std::int64_t> paletteNumber(std::string_view name);  // of "Oatmeal"

}  // namespace engine
