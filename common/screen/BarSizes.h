#pragma once

namespace Constants {
inline constexpr double TOP_BAR_SIZE = 44, BOTTOM_BAR_SIZE = 48;
}
