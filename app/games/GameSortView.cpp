#include "app/games/GameSortView.h"

#include "app/games/reportOpenGameDetail.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/toasts/thunks.h"
#include "engine/Tasks.h"
#include "widgets/loading/RetryButton.h"
#include "widgets/pictures/Shimmer.h"

namespace app {

using namespace vuxel;

void GameSortView::mapState(const kelta::State& store, Props& props) {
  props.sort = store[slices::GameSorts].get(props.sortName);
  props.contents = store[slices::GameSortsContents].get(props.sortName);
  props.status = thunks::ApiFetchGamesData.GetFetchingStatus(store, props.sortName);
  props.screenWidth = store[slices::ScreenSize].x;
}

// A page fetches the sorts that it begins with. Others join it later, such as after somebody's first game.
void GameSortView::didMount() {
  if (!props.contents && props.status == RetrievalStatus::NotStarted)
    (void)thunks::ApiFetchGamesData(service<Session>(), props.sortName);
}

// One that is late has its place all the same: the rows below would move under the finger.
bool GameSortView::isShown() const {
  return props.contents ? !props.contents->entries.empty() : _hasFailed || props.status == RetrievalStatus::Fetching;
}

void GameSortView::follow(const Props& now) {
  _hasFailed = now.status == RetrievalStatus::Failed || (_hasFailed && now.status == RetrievalStatus::Fetching);
}

void GameSortView::loadMore(int count) {
  if (!_isLoading && engine::now() >= _restsUntil && props.contents->hasMoreRows) run(load(count));
}

Promise<Done> GameSortView::load(int count) {
  constexpr double REST = 3;
  _isLoading = true;
  const auto page = thunks::ApiFetchGamesInSort(service<Session>(), props.sortName, true, count);
  const auto result = co_await dispatch(thunks::FetchDataWithErrorToasts<Done>, page).outcome();
  _isLoading = false;
  if (!result.isSuccess()) _restsUntil = engine::now() + REST;
  co_return result.unwrap();
}

Element GameSortView::renderAbsent(Vector2 tile, double margin, int rows) {
  constexpr double GAP = Constants::GAME_CAROUSEL_CHILD_PADDING, ROW_GAP = Constants::GAME_GRID_CHILD_PADDING;
  if (_hasFailed) {
    const auto retry = [this] { return thunks::ApiFetchGamesData(service<Session>(), props.sortName); };
    return Frame({Size = {WHOLE, rows * (tile.y + ROW_GAP) - ROW_GAP}},
                 {{"Retry", make<widgets::RetryButton>({.onRetry = retry, .attributes = {At = HALF}})}});
  }
  Children tiles, lines;
  for (double x = margin; x < props.screenWidth; x += tile.x + GAP)
    tiles.push_back({std::to_string(tiles.size()), widgets::ShimmerPanel({Size = {tile.x, tile.y}})});
  const Element line = Row({Size = {WHOLE, tile.y}, Gap = GAP, Padding = {margin, 0}, ClipsDescendants = true}, tiles);
  for (int row = 0; row < rows; ++row) lines.push_back({std::to_string(row), line});
  return Column({Gap = ROW_GAP}, std::move(lines));
}

void GameSortView::seeAll() {
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GamesList, .detail = props.sortName});
  events::gamesPageInteraction(service<Analytics>().EventStream, props.page, "SeeAll", props.sort.name, props.place);
}

void GameSortView::reportOpened(int index) const {
  reportOpenGameDetail(service<Analytics>().EventStream, props.page, props.sort.name, props.contents->entries, index);
}

}  // namespace app
