#pragma once

namespace widgets {
inline constexpr double DEFAULT_WIDE_CONTEXTUAL_MENU__WIDTH = 320, DEFAULT_CONTEXTUAL_MENU_CANCEL_HEIGHT = 64;
}
