#include "app/games/reportOpenGameDetail.h"

#include "common/reports/events.h"

void app::reportOpenGameDetail(const analytics::EventStream& stream, std::string_view page, std::string_view list,
                               const std::vector<GameSortEntry>& entries, int index) {
  const GameSortEntry& entry = entries.at(static_cast<std::size_t>(index) - 1);
  events::gameDetailReferral(stream, page, list, static_cast<int>(entries.size()), entry.placeId, entry.isSponsored);
}
