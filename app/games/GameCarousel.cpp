#include "app/games/GameCarousel.h"

#include <algorithm>
#include <cmath>

#include "app/games/AppGameTile.h"
#include "common/games/GameCards.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/CarouselWidget.h"
#include "widgets/grids/WindowedRow.h"

namespace app {

using namespace vuxel;

// The last one in sight peeks over the screen's edge.
Vector2 GameCarousel::cardSize() const {
  constexpr double GAP = Constants::GAME_CAROUSEL_CHILD_PADDING, PEEK = 0.25;
  const double room = std::max(props.screenWidth - props.margin, 0.0);
  const int whole = uikivo::makeCustomMetricsGetter(2, room >= 600 ? 150 : 100)(room, GAP).itemsPerRow;
  const double width = std::max(std::floor((room - GAP * whole) / (whole + PEEK)), 0.0);
  return {width, heightOfGameTile(width)};
}

Element GameCarousel::render() {
  if (!props.contents && props.status != RetrievalStatus::Failed) return nothing;
  const Vector2 size = cardSize();
  const Element row = props.contents
                          ? make<widgets::WindowedRow>({.count = props.contents->entries.size(),
                                                        .itemSize = size,
                                                        .gap = Constants::GAME_CAROUSEL_CHILD_PADDING,
                                                        .margin = props.margin,
                                                        .renderItem = [this](std::size_t i) { return renderTile(i); },
                                                        .onNearEnd = _loadMore})
                          : renderRetry(size.y);
  return make<widgets::CarouselWidget>(
      {.title = props.sort.displayName, .onSeeAll = _seeAll, .row = row, .margin = props.margin});
}

Element GameCarousel::renderTile(std::size_t index) {
  return make<AppGameTile>({.entry = props.contents->entries[index],
                            .size = cardSize(),
                            .index = static_cast<int>(index) + 1,
                            .reportGameDetailOpened = _reportOpened,
                            .friendFooterEnabled = props.friendFooterEnabled});
}

}  // namespace app
