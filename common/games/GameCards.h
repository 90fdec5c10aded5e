#pragma once

#include <string_view>

// How games are shown: their cards, lists and details. Sizes are in screen units.
namespace Constants {

inline constexpr std::string_view DEFAULT_GAME_ICON = "kvrasset://textures/ui/UniApp/icons/ic-game.png";
inline constexpr double GAME_CAROUSEL_CHILD_PADDING = 12;
inline constexpr double GAME_GRID_PADDING = 15, GAME_GRID_CHILD_PADDING = 12;

namespace GameDetails {
inline constexpr double ActionBarHeight = 44, ActionBarGradientHeight = 40;
}

enum class GameMediaImageType { Image = 1, YouTubeVideo = 33 };

}  // namespace Constants
