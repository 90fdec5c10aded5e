#pragma once

#include <string_view>

#include "common/analytics/Analytics.h"
#include "common/games/GameSort.h"

namespace app {

// A game of a sort was opened, the one with this place in it, counted from 1. The page is "home" or "games".
void reportOpenGameDetail(const analytics::EventStream& stream, std::string_view page, const GameSort& sort,
                          const GameSortContents& contents, int index);

}  // namespace app
