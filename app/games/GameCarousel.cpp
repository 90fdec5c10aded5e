#include "app/games/GameCarousel.h"

#include "app/games/AppGameTile.h"
#include "common/games/GameCards.h"
#include "widgets/grids/CarouselWidget.h"
#include "widgets/grids/WindowedRow.h"

namespace app {

using namespace vuxel;

Vector2 GameCarousel::cardSize() const { return sizeInGameRow(props.screenWidth - props.margin); }

Element GameCarousel::render() {
  if (!isShown()) return nothing;
  const Vector2 size = cardSize();
  const Element row = props.contents
                          ? make<widgets::WindowedRow>({.count = props.contents->entries.size(),
                                                        .itemSize = size,
                                                        .gap = Constants::GAME_CAROUSEL_CHILD_PADDING,
                                                        .margin = props.margin,
                                                        .renderItem = [this](std::size_t i) { return renderTile(i); },
                                                        .onNearEnd = _loadMore})
                          : renderAbsent(size, props.margin);
  return make<widgets::CarouselWidget>(
      {.title = props.sort.displayName, .onSeeAll = _seeAll, .row = row, .margin = props.margin});
}

Child GameCarousel::renderTile(std::size_t index) {
  const GameSortEntry& entry = props.contents->entries[index];
  return {entry.universeId, make<AppGameTile>({.entry = entry,
                                               .size = cardSize(),
                                               .index = static_cast<int>(index) + 1,
                                               .reportGameDetailOpened = _reportOpened,
                                               .friendFooterEnabled = props.friendFooterEnabled})};
}

}  // namespace app
