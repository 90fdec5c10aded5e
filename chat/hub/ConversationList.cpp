#include "chat/hub/ConversationList.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "base/Sorted.h"
#include "base/Text.h"
#include "chat/elements/NoResults.h"
#include "chat/records/display.h"
#include "chat/sync/thunks.h"
#include "common/events/ConnectionState.h"
#include "common/users/friends.h"
#include "widgets/grids/GridView.h"
#include "widgets/loading/RetryButton.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace chat {

using namespace vuxel;

void ConversationList::mapState(const kelta::State& store, Props& props) {
  props.conversations = store[slices::Conversations];
  props.isComplete = store[slices::OldestConversationIsFetched];
  props.isConnected = store[slices::ConnectionState];
  props.lacksFriends = friendsStatus(store) == RetrievalStatus::Failed;
}

void ConversationList::willUpdate(const Props& next) {
  const bool isOtherSearch = next.searchText != props.searchText;
  if (!isOtherSearch && next.conversations == props.conversations) return;
  const Rows before = std::exchange(_shown, {});
  arrange(next);
  if (!isOtherSearch) _way = wayOf(before);
}

void ConversationList::didUpdate(const Props& previous, const ConversationListState&) {
  const bool mayBeBetter = props.searchText != previous.searchText || (props.isConnected && !previous.isConnected);
  if (mayBeBetter && (state.hasFailed || props.lacksFriends)) run(loadMore());
  const double way = std::exchange(_way, 0);
  if (way == 0) return;
  Object& frame = *_content->parent();
  frame.set(CanvasPosition = frame.get(CanvasPosition) + Vector2{0, way});
}

double ConversationList::wayOf(const Rows& before) const {
  const double position = _content ? _content->parent()->get(CanvasPosition).y : 0;
  if (position <= 0) return 0;  // who is at the top sees what is new
  // Of two neighbours one may have gone to the top alone.
  const auto first = static_cast<std::size_t>(position / props.rowHeight);
  std::optional<double> way;
  for (std::size_t i = first; i < std::min(first + 2, before.size()); ++i) {
    const auto now = std::ranges::find(_shown, before[i]->id, [](const auto& one) { return one->id; });
    if (now == _shown.end()) continue;
    const double rows = static_cast<double>(now - _shown.begin()) - static_cast<double>(i);
    if (!way || std::abs(rows) < std::abs(*way)) way = rows;
  }
  return way.value_or(0) * props.rowHeight;
}

void ConversationList::arrange(const Props& now) {
  const std::string wanted = lowered(now.searchText);
  const kelta::State state = service<kelta::Store>().state();
  const auto isWanted = [&](const Conversation& conversation) {
    if (wanted.empty()) return true;
    const std::string title =
        getConversationDisplayTitle(conversation) + getConversationDisplayAlias(state, conversation);
    return lowered(title).find(wanted) != std::string::npos;
  };
  const auto isLater = [](const Shared<Conversation>& a, const Shared<Conversation>& b) {
    const double timeOfA = a->lastUpdated.GetUnixTimestamp(), timeOfB = b->lastUpdated.GetUnixTimestamp();
    if (timeOfA != timeOfB) return timeOfA > timeOfB;
    return getConversationDisplayTitle(*a) < getConversationDisplayTitle(*b);
  };
  Rows all;
  for (const auto& [id, conversation] : now.conversations) all.push_back(conversation);
  for (const Shared<Conversation>& conversation : sorted(std::move(all), isLater)) {
    if (isWanted(*conversation)) _shown.push_back(conversation);
    if (now.keepsPlaces) _places.emplace(lastingIdOf(*conversation), _places.size());  // a new one stands below all
  }
  if (!now.keepsPlaces) return;
  const auto placeOf = [this](const Shared<Conversation>& one) { return _places.at(lastingIdOf(*one)); };
  _shown = sorted(std::move(_shown), [&](const auto& a, const auto& b) { return placeOf(a) < placeOf(b); });
}

// A search goes on until what it finds fills the window.
Promise<Done> ConversationList::loadMore() {
  try {
    do {
      co_await thunks::GetLocalUserConversations(service<Session>());
      co_await nextFrame();
    } while (!props.isComplete && static_cast<double>(_shown.size()) * props.rowHeight < state.window.y);
    setState(&ConversationListState::hasFailed, false);
  } catch (const Failure&) {
    setState(&ConversationListState::hasFailed, true);
  }
  co_return Done{};
}

Element ConversationList::renderEnd() {
  constexpr double HEIGHT = 56;
  const auto retry = [this] { return loadMore(); };
  if (state.hasFailed || (props.isComplete && props.lacksFriends))
    return Frame({Size = {WHOLE, HEIGHT}},
                 {{"Retry", make<widgets::RetryButton>({.onRetry = retry, .attributes = {At = HALF}})}});
  return props.isComplete && _shown.empty() && !props.conversations.empty() ? NoResults() : nothing;
}

Element ConversationList::render() {
  const auto row = [this](std::size_t index) {
    const Shared<Conversation>& conversation = _shown[index];
    return Child{lastingIdOf(*conversation), props.renderRow(conversation)};
  };
  const Element rows = make<widgets::GridView>(
      {.count = _shown.size(), .renderItem = row, .itemSize = {state.window.x, props.rowHeight}});
  return Frame(
      {Size = WHOLE, changed(SizeOnScreen) =
                         [this](Object& box) { setState(&ConversationListState::window, box.get(SizeOnScreen)); }},
      {{"Scroller",
        make<widgets::RefreshScrollingFrameWithLoadMore>({.frame = {.parentAppPage = AppPage::Chat,
                                                                    .attributes = {Ref = _content},
                                                                    .children = {{"Rows", rows}, {"End", renderEnd()}}},
                                                          .onLoadMore = [this] { return loadMore(); },
                                                          .hasMoreRows = !props.isComplete && !state.hasFailed,
                                                          .marksEnd = false})}});
}

}  // namespace chat
