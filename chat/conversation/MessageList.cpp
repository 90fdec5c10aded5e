#include "chat/conversation/MessageList.h"

#include <algorithm>

#include "chat/conversation/Bubble.h"
#include "chat/conversation/MessageRow.h"
#include "chat/conversation/SystemNotice.h"
#include "common/account/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppTheme.h"
#include "common/time/followDays.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/motion/Scroll.h"
#include "packages/scroller/Scroller.h"

namespace chat {

using namespace vuxel;

namespace {

struct BlockProps {
  std::vector<ThreadEntry> entries = {};
  double bubbleWidth = 0;
  bool isGroup = false;
  UserId localUserId = {};
  double today = 0;  // `startOfDay()`
  bool operator==(const BlockProps&) const = default;
};

Element rowOf(const ThreadEntry& entry, const BlockProps& block) {
  return make<MessageRow>({.entry = entry,
                           .bubbleWidth = block.bubbleWidth,
                           .isOwn = entry.message->senderTargetId == block.localUserId,
                           .isGroup = block.isGroup});
}

Element timeAbove(const ThreadEntry& entry) {
  if (!entry.isAfterPause) return nothing;
  const DateTime time = DateTime::fromUnixTimestamp(entry.time);
  return SystemNotice(time.GetLongRelativeTime({}, TimeZone::Current, localization().GetLocale()));
}

struct Block : Component<BlockProps> {
  Element render() override {
    Children rows;
    for (const ThreadEntry& entry : props.entries) {
      rows.push_back({"Time-" + entry.message->id, timeAbove(entry)});
      rows.push_back({entry.message->id, rowOf(entry, props)});
    }
    return Column({}, std::move(rows));
  }
};

int lastSentIn(const Conversation& conversation) {
  const Shared<Message> last = conversation.sendingMessages.last();
  return last ? last->order : 0;
}

UserId writerIn(const Conversation& conversation, const UserId& localUserId) {  // "": nobody writes
  for (const UserId& user : conversation.usersTyping) {
    if (user != localUserId) return user;
  }
  return {};
}

auto firstSince(const Thread& thread, double time) {
  return std::ranges::lower_bound(thread, time, {}, &ThreadEntry::time);
}

// Whether what stands before a place is here, with nothing missing in between.
bool leadsOn(const Thread& thread, Thread::const_iterator place) {
  return place != thread.begin() && (place == thread.end() || !place->isAfterGap);
}

MessageId newestGap(Thread::const_iterator from, Thread::const_iterator end) {  // "": nothing is missing
  MessageId gap;
  for (auto entry = from; entry != end; ++entry) {
    if (entry != from && entry->isAfterGap) gap = entry->message->id;
  }
  return gap;
}

}  // namespace

void MessageList::mapState(const kelta::State& store, Props& props) { props.localUserId = store[slices::LocalUserId]; }

void MessageList::init() {
  _lastSent = lastSentIn(*props.conversation);
  listen(engine::current().input().statusBarTapped, [this] {
    if (props.isOnTop) engine::current().scrolling().scrollToTop(*_frame);
  });
  followDays(*this);
}

void MessageList::willUpdate(const Props& next) { _lastSent = std::max(_lastSent, lastSentIn(*next.conversation)); }

void MessageList::follow(const Object& frame) {
  constexpr double NEARLY = 5;
  const double end = frame.get(CanvasExtent).y - frame.get(WindowSize).y;
  setState(&MessageListState::width, frame.get(WindowSize).x);
  props.onMoved(frame.get(CanvasPosition).y + NEARLY >= end);
}

void MessageList::showOlder() {
  _wantsOlder = _mustLoad = true;
  renderAgain();
}

void MessageList::beginBlock(const Thread& thread) {
  constexpr int SIZE = 10;
  const auto end = _blocks.empty() ? thread.end() : firstSince(thread, _blocks.back());
  auto begin = end;
  for (int i = 0; i < SIZE && leadsOn(thread, begin); ++i) --begin;
  if (begin == end) return;
  _blocks.push_back(begin->time);
  _wantsOlder = _mustLoad = false;
}

void MessageList::load() {
  const bool hasNewGap = std::exchange(_closedGap, _gap) != _gap && !_gap.empty();
  const bool isAsked = _hasAll && std::exchange(_mustLoad, false) && !_isComplete;
  if (isAsked || hasNewGap) props.loadOlder();
}

Children MessageList::renderBlocks() {
  constexpr double FREE_SIDE = 44, NARROW = 420, MORE_WHEN_WIDE = 112;
  const double free = FREE_SIDE + std::clamp(state.width - NARROW, 0.0, MORE_WHEN_WIDE);
  const double bubbleWidth = state.width - BubbleSizes::FAR_SIDE - BubbleSizes::NEAR_SIDE - free;
  if (bubbleWidth <= 0) return {};

  const Thread thread = threadOf(*props.conversation);
  if (_wantsOlder) beginBlock(thread);
  BlockProps block{.bubbleWidth = bubbleWidth,
                   .isGroup = !props.conversation->isOneToOne(),
                   .localUserId = props.localUserId,
                   .today = startOfDay()};
  Children rows;  // from the newest
  const UserId writer = props.conversation->isOneToOne() ? writerIn(*props.conversation, props.localUserId) : UserId();
  const bool isFirst = thread.empty() || thread.back().message->senderTargetId != writer;
  rows.push_back({"Typing", writer.empty() ? nothing : TypingBubble(writer, isFirst)});
  auto end = thread.end();
  for (const double time : _blocks) {
    const auto begin = firstSince(thread, time);
    if (begin == end) continue;
    // The first stands alone: what comes before it changes its looks, and the others shall stay where they are.
    block.entries = {std::next(begin), end};
    rows.push_back({"After-" + begin->message->id, make<Block>(block)});
    rows.push_back({begin->message->id, rowOf(*begin, block)});
    rows.push_back({"Time-" + begin->message->id, timeAbove(*begin)});
    end = begin;
  }
  _hasAll = !leadsOn(thread, end);
  _isComplete = end == thread.begin() && props.conversation->fetchedOldestMessage;
  _gap = newestGap(end, thread.end());
  std::ranges::reverse(rows);
  return rows;
}

Element MessageList::render() {
  Children rows = renderBlocks();
  rows.insert(rows.begin(), {"History", props.history});
  const auto heed = [this](Object& frame) { follow(frame); };
  return make<scroller::Scroller>(
      {.items = std::move(rows),
       .loadPrevious = [this] { showOlder(); },
       .focusLock = _lastSent,
       .attributes = {Ref = _frame, PaddingBottom = 10, ScrollBarThickness = 5, ScrollBarColor = appTheme().ScrollBar,
                      Elastic = Pull::Always, changed(CanvasPosition) = heed, changed(WindowSize) = heed}});
}

}  // namespace chat
