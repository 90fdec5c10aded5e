#include "app/games/reportOpenGameDetail.h"

#include "common/reports/events.h"

void app::reportOpenGameDetail(const analytics::EventStream& stream, std::string_view page, std::string_view list,
                               const std::vector<GameSortEntry>& entries, int index) {
  const GameSortEntry& entry = entries.at(static_cast<std::size_t>(index) - 1);
  const std::string place = std::string(list) + "_" + std::to_string(index);
  events::gameDetailReferral(stream, place, page, static_cast<int>(entries.size()), entry.placeId, entry.isSponsored);
}
