#include "chat/game_sharing/SharedGameList.h"

#include "base/Sorted.h"
#include "chat/game_sharing/SharedGameItem.h"
#include "chat/game_sharing/thunks.h"
#include "common/games/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingIndicator.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double TOP = 30;  // of what stands there without games

}  // namespace

void SharedGameList::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::FetchSharedGames.GetFetchingStatus(store, props.sortName);
  const Shared<GameSortContents> sort = store[slices::GameSortsContents].get(props.sortName);
  if (props.status != RetrievalStatus::Done || !sort) return;  // the service may not have it
  for (const GameSortEntry& game : sort->entries) props.games.push_back(game.universeId);
}

void SharedGameList::willUpdate(const Props& next) { _games = keptInOrder(next.games, _games); }

void SharedGameList::didUpdate(const Props& previous, const NoState&) {
  if (props.isSharing != previous.isSharing && _rows) _rows->set(CanvasPosition = Vector2());
  const bool wasThere = previous.status == RetrievalStatus::Done && props.status == previous.status;
  if (wasThere && props.games != previous.games)  // somebody has played one, or made it a favorite
    (void)thunks::FetchMissingPlaces(service<Session>(), props.sortName);
}

Element SharedGameList::render() {
  return make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.status,
       .renderOnLoaded = [this] { return renderGames(); },
       .renderOnLoading =
           [] {
             return make<widgets::LoadingIndicator>({.attributes = {At = {HALF, TOP}}});
           },
       .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
       .onRetry = [this] { return thunks::FetchSharedGames(service<Session>(), props.sortName); },
       .stateMappingStyle = widgets::StateMappingStyle::AllowReloadAfterLoaded,
       .debugName = "SharedGameList"});
}

Element SharedGameList::renderGames() {
  constexpr double MARGIN = 15;
  if (_games.empty()) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = props.emptyText, Position = {0, TOP},
                      Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {MARGIN, 0}, TextWrap = true});
  }
  Children rows;
  for (const UniverseId& id : _games)
    rows.push_back({id, make<SharedGameItem>({.universeId = id, .onShared = props.onShared})});
  return make<widgets::ScrollingFrameWithExternalScrollBar>({.attributes = {Ref = _rows}, .children = std::move(rows)});
}

}  // namespace chat
