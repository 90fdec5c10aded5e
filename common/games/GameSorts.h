#pragma once

#include <string_view>

#include "base/Enumeration.h"

namespace Constants {

ENUMERATION(GameSortGroups, ChatGames, Games, HomeGames, GamesSeeAll, UnifiedHomeSorts);
std::string_view ApiUsedForSorts(GameSortGroups group);  // the context that the request for the sorts names

inline constexpr int DEFAULT_GAME_FETCH_COUNT = 40;
inline constexpr int DEFAULT_RECOMMENDED_GAMES_FETCH_COUNT = 6;

}  // namespace Constants
