#include "chat/game_sharing/SharedGameList.h"

#include "chat/game_sharing/SharedGameItem.h"
#include "chat/game_sharing/thunks.h"
#include "common/games/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingIndicator.h"

namespace chat {

using namespace vuxel;

void SharedGameList::mapState(const kelta::State& store, Props& props) {
  const RetrievalStatus status = thunks::FetchSharedGames.GetFetchingStatus(store, props.sortName);
  props.isLoading = status == RetrievalStatus::NotStarted || status == RetrievalStatus::Fetching;
  if (status != RetrievalStatus::Done) return;
  for (const GameSortEntry& game : store[slices::GameSortsContents].get(props.sortName)->entries)
    props.games.push_back(game.universeId);
}

void SharedGameList::didUpdate(const Props& previous, const NoState&) {
  if (props.isSharing != previous.isSharing && _rows) _rows->set(CanvasPosition = Vector2());
}

Element SharedGameList::render() {
  constexpr double TOP = 30, MARGIN = 15;
  if (props.isLoading) return make<widgets::LoadingIndicator>({.attributes = {At = {HALF, TOP}}});
  if (props.games.empty()) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = props.emptyText, Position = {0, TOP},
                      Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {MARGIN, 0}, TextWrap = true});
  }
  Children rows;
  for (const UniverseId& id : props.games)
    rows.push_back({id, make<SharedGameItem>({.universeId = id, .onShared = props.onShared})});
  return make<widgets::ScrollingFrameWithExternalScrollBar>({.attributes = {Ref = _rows}, .children = std::move(rows)});
}

}  // namespace chat
