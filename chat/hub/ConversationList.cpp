#include "chat/hub/ConversationList.h"

#include <algorithm>

#include "base/Sorted.h"
#include "base/Text.h"
#include "chat/records/display.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/grids/GridView.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace chat {

using namespace vuxel;

void ConversationList::mapState(const kelta::State& store, Props& props) {
  props.conversations = store[slices::Conversations];
  props.isComplete = store[slices::OldestConversationIsFetched];
}

void ConversationList::willUpdate(const Props& next) {
  if (next.conversations != props.conversations || next.searchText != props.searchText) arrange(next);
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
  _shown.clear();
  for (const auto& [id, conversation] : now.conversations) {
    if (isWanted(*conversation)) _shown.push_back(conversation);
  }
  const auto isBefore = [](const Shared<Conversation>& a, const Shared<Conversation>& b) {
    const double timeOfA = a->lastUpdated.GetUnixTimestamp(), timeOfB = b->lastUpdated.GetUnixTimestamp();
    if (timeOfA != timeOfB) return timeOfA > timeOfB;
    return getConversationDisplayTitle(*a) < getConversationDisplayTitle(*b);
  };
  _shown = sorted(std::move(_shown), isBefore);
}

// A search goes on until what it finds fills the window, but not after a page that has brought nothing.
Promise<Done> ConversationList::loadMore() {
  std::size_t known = 0;
  do {
    known = props.conversations.size();
    co_await dispatch(thunks::GetLocalUserConversations, service<Networking>());
    co_await nextFrame();
  } while (!props.isComplete && props.conversations.size() > known &&
           static_cast<double>(_shown.size()) * props.rowHeight < state.window.y);
  co_return Done{};
}

Element ConversationList::render() {
  const Element rows =
      make<widgets::GridView>({.count = _shown.size(),
                               .renderItem = [this](std::size_t index) { return props.renderRow(_shown[index]); },
                               .itemSize = {state.window.x, props.rowHeight}});
  const Element nobody = TextLabel({textLook(font().Body, theme().TextMuted), Size = {WHOLE, 72}, TextWrap = true,
                                    Text = text("Feature.GameLeaderboard.Label.NoResults")});
  const bool isEmpty = _shown.empty() && !props.conversations.empty();
  return Frame(
      {Size = WHOLE, changed(SizeOnScreen) =
                         [this](Object& box) { setState(&ConversationListState::window, box.get(SizeOnScreen)); }},
      {{"Scroller", make<widgets::RefreshScrollingFrameWithLoadMore>(
                        {.frame = {.parentAppPage = AppPage::Chat,
                                   .children = {{"Rows", rows}, {"NoResults", isEmpty ? nobody : nothing}}},
                         .onLoadMore = [this] { return loadMore(); },
                         .hasMoreRows = !props.isComplete,
                         .marksEnd = false})}});
}

}  // namespace chat
