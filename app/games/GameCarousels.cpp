#include "app/games/GameCarousels.h"

#include "app/games/GameCarousel.h"
#include "app/games/GameSortGrid.h"
#include "app/games/TokenRefreshComponent.h"
#include "common/configuration/Features.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double FRESH = 600, PAUSE = 60;  // in seconds: until they are renewed, or tried again after a refusal

}  // namespace

void GameCarousels::mapState(const kelta::State& store, Props& props) {
  props.sorts = store[slices::GameSortGroups].get(props.gameSortGroup);
  props.isSeen = getCurrentPage(store).name == props.page;
}

void GameCarousels::init() {
  _loadedAt = engine::now();
  const auto comeBack = [this] {
    if (props.isSeen) renew();
  };
  engine::App& app = engine::current().host().app;
  listen(app.resumed, comeBack);
  listen(app.focused, comeBack);
  keep(observeEvent("AppInput", [comeBack](const Json&, const std::string& detailType) {
    if (detailType == "Focused") comeBack();  // from a game
  }));
}

void GameCarousels::didUpdate(const Props& previous, const NoState&) {
  if (props.isSeen && !previous.isSeen) renew();
}

void GameCarousels::renew() {
  Session& session = service<Session>();
  if (engine::now() - _loadedAt >= FRESH) return run(loadAnew());
  const auto contents = session.state()[slices::GameSortsContents];
  for (const std::string& sort : props.sorts) {
    if (!contents.contains(sort)) (void)thunks::ApiFetchGamesData(session, sort);
  }
}

Promise<Done> GameCarousels::loadAnew() {
  _loadedAt = engine::now();
  const auto renewed = co_await thunks::RefreshGameSorts(service<Session>(), {props.gameSortGroup}, "").outcome();
  if (!renewed.isSuccess()) _loadedAt -= FRESH - PAUSE;
  co_return Done{};
}

Element GameCarousels::render() {
  Children carousels = {{"Tokens", make<TokenRefreshComponent>({.sortToRefresh = props.gameSortGroup})}};
  const std::string page = lowered(toText(props.page));
  int place = 0;
  const auto view = flags::UniAppGameSortView::useGameSortGrid() ? make<GameSortGrid> : make<GameCarousel>;
  for (const std::string& sort : props.sorts) {
    carousels.push_back({sort, view({.sortName = sort,
                                     .place = ++place,
                                     .page = page,
                                     .margin = props.margin,
                                     .friendFooterEnabled = props.friendFooterEnabled})});
  }
  return Column({Gap = 24}, std::move(carousels));
}

}  // namespace app
