/*
 * Holds compile-time colours that no theme name changes, grouped by hue and by the state of a
 * control.
 */
#pragma once

#include "engine/Values.h"

// Of what looks the same in every theme.
namespace Constants::Color {
// The leading :: is needed: inside this namespace, plain Color means the namespace itself and not
// the type.
inline constexpr ::Color GRAY1 = rgb(25, 25, 25), GRAY2 = rgb(117, 117, 117), GRAY3 = rgb(184, 184, 184),
                         GRAY4 = rgb(227, 227, 227), GRAY5 = rgb(242, 242, 242), GRAY6 = rgb(245, 245, 245),
                         GRAY_SEPARATOR = rgb(172, 170, 161), GRAY_AVATAR_BACKGROUND = rgb(209, 209, 209),
                         WHITE = rgb(255, 255, 255);
inline constexpr ::Color BLUE_PRIMARY = rgb(0, 162, 255), BLUE_HOVER = rgb(50, 181, 255),
                         BLUE_PRESSED = rgb(0, 116, 189), BLUE_DISABLED = rgb(153, 218, 255);
inline constexpr ::Color GREEN_PRIMARY = rgb(2, 183, 87), GREEN_HOVER = rgb(63, 198, 121),
                         GREEN_PRESSED = rgb(17, 130, 55), GREEN_DISABLED = rgb(163, 226, 189);
inline constexpr ::Color RED_PRIMARY = rgb(226, 35, 26), RED_NEGATIVE = rgb(216, 104, 104),
                         RED_HOVER = rgb(226, 118, 118), RED_PRESSED = rgb(172, 30, 45);
inline constexpr ::Color BROWN_WARNING = rgb(162, 89, 1), ORANGE = rgb(246, 136, 2), ORANGE_FAVORITE = rgb(246, 183, 2);
// Higher is fainter despite the names: the hover shadow at 0.75 lets more through than the primary
// one at 0.3.
inline constexpr double ALPHA_SHADOW_PRIMARY = 0.3, ALPHA_SHADOW_HOVER = 0.75;  // transparencies, with GRAY1
}  // namespace Constants::Color
