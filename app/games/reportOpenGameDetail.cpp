#include "app/games/reportOpenGameDetail.h"

#include "app/reports/events.h"

void app::reportOpenGameDetail(const analytics::EventStream& stream, std::string_view page, const GameSort& sort,
                               const GameSortContents& contents, int index) {
  const GameSortEntry& entry = contents.entries.at(static_cast<std::size_t>(index) - 1);
  events::gameDetailReferral(stream, page, sort.name, static_cast<int>(contents.entries.size()), entry.placeId,
                             entry.isSponsored);
}
