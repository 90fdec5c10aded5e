#pragma once

#include <string_view>
#include <vector>

#include "common/analytics/Analytics.h"
#include "common/games/GameSort.h"

namespace app {

// A game of a list was opened, the one with this place in it, counted from 1. The page is "home", "games" or "search",
// the list's name that of a sort or what was searched for.
void reportOpenGameDetail(const analytics::EventStream& stream, std::string_view page, std::string_view list,
                          const std::vector<GameSortEntry>& entries, int index);

}  // namespace app
