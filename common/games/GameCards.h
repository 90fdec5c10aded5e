#pragma once

#include <string_view>

// How games are shown: their cards, lists and details. Sizes are in screen units.
namespace Constants {

inline constexpr std::string_view DEFAULT_GAME_ICON = "kvrasset://textures/ui/UniApp/icons/ic-game.png";
inline constexpr double GAME_CAROUSEL_PADDING = 15, GAME_CAROUSEL_CHILD_PADDING = 12;
inline constexpr double GAME_GRID_PADDING = 15, GAME_GRID_CHILD_PADDING = 12;

namespace PlacesList::ContextualMenu {  // the friends that can be joined in a game
inline constexpr double EntryHeight = 67, HorizontalOuterPadding = 15, HorizontalInnerPadding = 12, AvatarSize = 44;
}
namespace GameDetails {
inline constexpr double ActionBarHeight = 44, ActionBarGradientHeight = 40;
}

enum class GameMediaImageType { Image = 1, YouTubeVideo = 33 };

namespace AnalyticsKeyword {  // how the user reached a game's details
inline constexpr std::string_view VIEW_GAME_DETAILS_FROM_ICON = "gameIcon", VIEW_GAME_DETAILS_FROM_TITLE = "gameTitle",
                                  VIEW_GAME_DETAILS_FROM_BUTTON = "viewDetailButton";
}

}  // namespace Constants
