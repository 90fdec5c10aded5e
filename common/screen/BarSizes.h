#pragma once

namespace Constants {
inline constexpr double TOP_BAR_SIZE = 64, BOTTOM_BAR_SIZE = 48;
}
