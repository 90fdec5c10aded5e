#pragma once

namespace Constants {
inline constexpr double BOTTOM_BAR_SIZE = 48;
}
