#include "app/games/GameSortView.h"

#include "app/games/reportOpenGameDetail.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/toasts/thunks.h"
#include "engine/Tasks.h"
#include "widgets/loading/RetryButton.h"

namespace app {

using namespace vuxel;

void GameSortView::mapState(const kelta::State& store, Props& props) {
  props.sort = store[slices::GameSorts].get(props.sortName);
  props.contents = store[slices::GameSortsContents].get(props.sortName);
  props.status = thunks::ApiFetchGamesData.GetFetchingStatus(store, props.sortName);
  props.screenWidth = store[slices::ScreenSize].x;
}

bool GameSortView::isShown() const { return props.contents ? !props.contents->entries.empty() : _hasFailed; }

// While a failed row is fetched again it keeps its place: the rows below would come up under the finger.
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

Element GameSortView::renderRetry(double height) {
  const auto retry = [this] { return thunks::ApiFetchGamesData(service<Session>(), props.sortName); };
  return Frame({Size = {WHOLE, height}},
               {{"Retry", make<widgets::RetryButton>({.onRetry = retry, .attributes = {At = HALF}})}});
}

void GameSortView::seeAll() {
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GamesList, .detail = props.sortName});
  events::gamesPageInteraction(service<Analytics>().EventStream, props.page, "SeeAll", props.sort.name, props.place);
}

void GameSortView::reportOpened(int index) const {
  reportOpenGameDetail(service<Analytics>().EventStream, props.page, props.sort.name, props.contents->entries, index);
}

}  // namespace app
