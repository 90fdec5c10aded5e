#include "common/games/GameSorts.h"

std::string_view Constants::ApiUsedForSorts(GameSortGroups group) {
  switch (group) {
    case GameSortGroups::ChatGames: return "ChatSorts";
    case GameSortGroups::Games: return "GamesDefaultSorts";
    case GameSortGroups::HomeGames: return "HomeSorts";
    case GameSortGroups::GamesSeeAll: return "GamesAllSorts";
    case GameSortGroups::UnifiedHomeSorts: break;
  }
  return "UnifiedHomeSorts";
}
