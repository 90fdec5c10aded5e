#include "app/games/GameCarousel.h"

#include <algorithm>
#include <cmath>

#include "app/games/AppGameTile.h"
#include "app/games/reportOpenGameDetail.h"
#include "app/reports/events.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/toasts/thunks.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/CarouselWidget.h"
#include "widgets/grids/WindowedRow.h"
#include "widgets/loading/RetryButton.h"

namespace app {

using namespace vuxel;

void GameCarousel::mapState(const kelta::State& store, Props& props) {
  if (const GameSort* const sort = store[slices::GameSorts].find(props.sortName)) props.sort = *sort;
  props.contents = store[slices::GameSortsContents].get(props.sortName);
  props.status = store[slices::GameSortsStatus].ofContents.get(props.sortName);
  props.screenWidth = store[slices::ScreenSize].x;
}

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
  const auto retry = [this] { return dispatch(thunks::ApiFetchGamesData, service<Networking>(), props.sortName); };
  const Vector2 size = cardSize();
  const Element row =
      props.contents ? make<widgets::WindowedRow>({.count = props.contents->entries.size(),
                                                   .itemSize = size,
                                                   .gap = Constants::GAME_CAROUSEL_CHILD_PADDING,
                                                   .margin = props.margin,
                                                   .renderItem = [this](std::size_t i) { return renderTile(i); },
                                                   .onNearEnd = _loadMore})
                     : Frame({Size = {WHOLE, size.y}},
                             {{"Retry", make<widgets::RetryButton>({.onRetry = retry, .attributes = {At = HALF}})}});
  return make<widgets::CarouselWidget>(
      {.title = props.sort.displayName, .onSeeAll = [this] { seeAll(); }, .row = row, .margin = props.margin});
}

Element GameCarousel::renderTile(std::size_t index) {
  return make<AppGameTile>({.entry = props.contents->entries[index],
                            .size = cardSize(),
                            .index = static_cast<int>(index) + 1,
                            .reportGameDetailOpened = _reportOpened,
                            .friendFooterEnabled = props.friendFooterEnabled});
}

Promise<Done> GameCarousel::loadMore() {
  struct Loading {
    bool& flag;
    explicit Loading(bool& on) : flag(on) { flag = true; }
    ~Loading() { flag = false; }
  } const loading(_isLoading);
  co_await dispatch(thunks::FetchDataWithErrorToasts<Done>,
                    dispatch(thunks::ApiFetchGamesInSort, service<Networking>(), props.sort, true,
                             thunks::nextPageOf(*props.contents)));
  co_return Done{};
}

void GameCarousel::seeAll() {
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GamesList, .detail = props.sortName});
  events::gamesPageInteraction(service<Analytics>().EventStream, props.page, "SeeAll", props.sort.name, props.place);
}

void GameCarousel::reportOpened(int index) const {
  reportOpenGameDetail(service<Analytics>().EventStream, props.page, props.sort, *props.contents, index);
}

}  // namespace app
