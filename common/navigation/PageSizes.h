#pragma once

#include "engine/Values.h"

namespace Constants {

inline constexpr double SECTION_HEADER_HEIGHT = 26;

inline constexpr double MORE_PAGE_ROW_HEIGHT = 50;
inline constexpr double MORE_PAGE_SECTION_PADDING = 20;
inline constexpr double MORE_PAGE_ROW_PADDING_LEFT = 20;
inline constexpr double MORE_PAGE_ROW_PADDING_RIGHT = 10;
inline constexpr double MORE_PAGE_TEXT_PADDING_WITH_ICON = 56;
inline constexpr double MORE_PAGE_WIDE_PADDING_VERTICAL = 40;
inline constexpr double MORE_PAGE_WIDE_PADDING_HORIZONTAL = 60;

namespace HomePagePanelProps {
inline constexpr double WidgetTextSize = 24, WidgetIconSize = 26, WidgetIconTextGutter = 9;
namespace WidgetContentText {
inline constexpr double Size = 16;
}
}  // namespace HomePagePanelProps
inline constexpr Vector2 HomePageLogoSize = {60, 60};

}  // namespace Constants
