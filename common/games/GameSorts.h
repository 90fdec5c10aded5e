#pragma once

#include <string_view>

#include "base/Enumeration.h"

namespace Constants {

ENUMERATION(GameSortGroups, ChatGames, Games, HomeGames, GamesSeeAll, UnifiedHomeSorts);
std::string_view ApiUsedForSorts(GameSortGroups group);  // the context that the request for the sorts names

inline constexpr int DEFAULT_GAME_FETCH_COUNT = 40;
inline constexpr int DEFAULT_RECOMMENDED_GAMES_FETCH_COUNT = 6;
inline constexpr int UNIFIED_HOME_GAMES_FETCH_COUNT = 72;

namespace LEGACY_GAME_SORT_IDS {
inline constexpr int default_ = 0, Popular = 1, TopFavorite = 2, Featured = 3, MyFavorite = 5, MyRecent = 6,
                     TopGrossing = 8, TopPaid = 9, Purchased = 10, TopRated = 11, PatronGuild = 14, Recommended = 16,
                     TopRetaining = 16, FriendActivity = 17, PopularInVr = 19, PopularInCountry = 20;
}

}  // namespace Constants
