/*
 * Holds compile-time values for layout, colours, layer order and fetch counts, together with the
 * enumerations that go with them. Most functions are only declared here, since their answers need
 * a flag, a map or a static list. The exception is statsLayoutOf, which has its body here and ties
 * two enumerations together by position.
 */
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "base/Enumeration.h"
#include "common/thumbnails/ThumbnailRequest.h"
#include "engine/Values.h"

// Layout sizes, colours and vocabularies that the app's screens and the chat share. Sizes are in screen units.
namespace Constants {

namespace Color {
// The leading :: is needed: inside Constants the plain name Color means this namespace, which
// hides the type. The numbered greys run from dark to light, from 25 up to 245.
inline constexpr ::Color GRAY1 = rgb(25, 25, 25), GRAY2 = rgb(117, 117, 117), GRAY3 = rgb(184, 184, 184),
                         GRAY4 = rgb(227, 227, 227), GRAY5 = rgb(242, 242, 242), GRAY6 = rgb(245, 245, 245),
                         GRAY_SEPARATOR = rgb(172, 170, 161), GRAY_AVATAR_BACKGROUND = rgb(209, 209, 209),
                         WHITE = rgb(255, 255, 255);
// One hue in four control states: hover is lighter than primary and pressed is darker, as in the
// green set below.
inline constexpr ::Color BLUE_PRIMARY = rgb(0, 162, 255), BLUE_HOVER = rgb(50, 181, 255),
                         BLUE_PRESSED = rgb(0, 116, 189), BLUE_DISABLED = rgb(153, 218, 255);
inline constexpr ::Color GREEN_PRIMARY = rgb(2, 183, 87), GREEN_HOVER = rgb(63, 198, 121),
                         GREEN_PRESSED = rgb(17, 130, 55), GREEN_DISABLED = rgb(163, 226, 189);
inline constexpr ::Color RED_PRIMARY = rgb(226, 35, 26), RED_NEGATIVE = rgb(216, 104, 104),
                         RED_HOVER = rgb(226, 118, 118), RED_PRESSED = rgb(172, 30, 45);
inline constexpr ::Color BROWN_WARNING = rgb(162, 89, 1), ORANGE = rgb(246, 136, 2), ORANGE_FAVORITE = rgb(246, 183, 2);
// Being transparencies, they work the other way round from opacity: 0.75 gives a fainter shadow
// than 0.3.
inline constexpr double ALPHA_SHADOW_PRIMARY = 0.3, ALPHA_SHADOW_HOVER = 0.75;  // transparencies, with GRAY1
}  // namespace Color

namespace DisplayOrder {  // of screen layers: the higher lies above
// A toast at 13 covers a central overlay at 12, and the two prompts from 100 up cover both. A new
// layer that must not hide the prompts has to stay below 100.
inline constexpr int BottomBar = 10, ContextualListMenu = 11, CentralOverlay = 12, Toast = 13,
                     AntiAddictionPrompt = 100, AutoUpgradePrompt = 101;
}

inline constexpr int DEFAULT_GAME_FETCH_COUNT = 40;
inline constexpr int DEFAULT_RECOMMENDED_GAMES_FETCH_COUNT = 6;
inline constexpr int UNIFIED_HOME_GAMES_FETCH_COUNT = 72;
inline constexpr std::string_view DEFAULT_GAME_ICON = "kvrasset://textures/ui/UniApp/icons/ic-game.png";
inline constexpr std::string_view AVATAR_PLACEHOLDER_IMAGE =
    "kvrasset://textures/ui/UniApp/graphic/ph-avatar-portrait.png";
inline constexpr double DEFAULT_WIDE_CONTEXTUAL_MENU__WIDTH = 320;
inline constexpr double DEFAULT_CONTEXTUAL_MENU_CANCEL_HEIGHT = 64;
inline constexpr double TOP_BAR_SIZE = 64;
inline constexpr double BOTTOM_BAR_SIZE = 48;
inline constexpr double SECTION_HEADER_HEIGHT = 26;
inline constexpr double USER_CAROUSEL_PADDING = 15;
inline constexpr double GAME_CAROUSEL_PADDING = 15;
inline constexpr double GAME_CAROUSEL_CHILD_PADDING = 12;
inline constexpr double GAME_GRID_PADDING = 15;
inline constexpr double GAME_GRID_CHILD_PADDING = 12;
inline constexpr double MORE_PAGE_ROW_HEIGHT = 50;
inline constexpr double MORE_PAGE_SECTION_PADDING = 20;
inline constexpr double MORE_PAGE_ROW_PADDING_LEFT = 20;
inline constexpr double MORE_PAGE_ROW_PADDING_RIGHT = 10;
inline constexpr double MORE_PAGE_TEXT_PADDING_WITH_ICON = 56;
inline constexpr double MORE_PAGE_WIDE_PADDING_VERTICAL = 40;
inline constexpr double MORE_PAGE_WIDE_PADDING_HORIZONTAL = 60;

namespace PeopleList {
inline constexpr double ADD_FRIENDS_FRAME_WIDTH = 80;
}
namespace PlacesList::ContextualMenu {  // the friends that can be joined in a game
inline constexpr double EntryHeight = 67, HorizontalOuterPadding = 15, HorizontalInnerPadding = 12, AvatarSize = 44;
}
namespace GameDetails {
inline constexpr double ActionBarHeight = 44, ActionBarGradientHeight = 40;
}
namespace HomePagePanelProps {
inline constexpr double WidgetTextSize = 24, WidgetIconSize = 26, WidgetIconTextGutter = 9;
namespace WidgetContentText {
inline constexpr double Size = 16;
}
}  // namespace HomePagePanelProps
inline constexpr Vector2 HomePageLogoSize = {60, 60};

// A new group also needs a case in ApiUsedForSorts, or its sorts are requested as
// UnifiedHomeSorts.
ENUMERATION(GameSortGroups, ChatGames, Games, HomeGames, GamesSeeAll, UnifiedHomeSorts);
std::string_view ApiUsedForSorts(GameSortGroups group);  // the context that the request for the sorts names

ENUMERATION(SearchTypes, Games, Groups, Players, Catalog, Library);
// The thumbnail request lists spell these sizes as text, such as "Size100x100", so renaming one
// here does not rename it there.
ENUMERATION(AvatarThumbnailSizes, Size48x48, Size100x100, Size150x150, Size720x720);

namespace AvatarThumbnailRequests {
const std::vector<ThumbnailRequest>& USER_CAROUSEL();
const std::vector<ThumbnailRequest>& USER_CAROUSEL_HEAD_SHOT();
const std::vector<ThumbnailRequest>& HOME_HEADER_USER();
const std::vector<ThumbnailRequest>& FRIEND_CAROUSEL();
}  // namespace AvatarThumbnailRequests

// From a catalog asset type's id to the avatar description's property that holds assets of that type.
std::optional<std::string_view> HumanoidDescriptionIdToName(std::string_view assetTypeId);

namespace LEGACY_GAME_SORT_IDS {
// The underscore in default_ is there because default is a keyword. The numbers have gaps, so they
// cannot serve as positions in a list.
inline constexpr int default_ = 0, Popular = 1, TopFavorite = 2, Featured = 3, MyFavorite = 5, MyRecent = 6,
                     TopGrossing = 8, TopPaid = 9, Purchased = 10, TopRated = 11, PatronGuild = 14, Recommended = 16,
                     TopRetaining = 16, FriendActivity = 17, PopularInVr = 19, PopularInCountry = 20;
}

namespace AnalyticsKeyword {  // how the user reached a game's details
inline constexpr std::string_view VIEW_GAME_DETAILS_FROM_ICON = "gameIcon", VIEW_GAME_DETAILS_FROM_TITLE = "gameTitle",
                                  VIEW_GAME_DETAILS_FROM_BUTTON = "viewDetailButton";
}

// The values are written out and not consecutive, so a cast from a running index would not give a
// valid enumerator.
enum class GameMediaImageType { Image = 1, YouTubeVideo = 33 };
enum class Currency { Tokka = 1 };

// The order counts, because statsLayoutOf carries a card's position over to the enumeration below.
ENUMERATION(GameCardLayoutType, Small, Medium, Large);
// The three card layouts must stay first and in the order of GameCardLayoutType; GameDetails
// stands after them because no card maps to it.
ENUMERATION(GameBasicStatsLayoutType, SmallGameCard, MediumGameCard, LargeGameCard, GameDetails);
// Works by position: Medium stands second in its enumeration and MediumGameCard second in the
// other, so the cast pairs them. Inserting or reordering in just one of the two would pair wrong
// layouts without any compile error.
constexpr GameBasicStatsLayoutType statsLayoutOf(GameCardLayoutType card) {
  return static_cast<GameBasicStatsLayoutType>(card);
}

// Image names of the currency's icons, chosen once a run.
std::string_view TokkaIcon();
std::string_view SmallTokkaIcon();
std::string_view ColorTokkaIcon();

namespace Themes {
inline constexpr std::string_view Dark = "dark", Light = "light", Classic = "classic";
}

}  // namespace Constants
