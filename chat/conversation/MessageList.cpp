#include "chat/conversation/MessageList.h"

#include <algorithm>
#include <set>
#include <vector>

#include "chat/conversation/Bubble.h"
#include "chat/conversation/MessageRow.h"
#include "chat/conversation/SystemNotice.h"
#include "common/account/slices.h"
#include "common/screen/slices.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "packages/scroller/Scroller.h"

namespace chat {

using namespace vuxel;

namespace {

int lastSentIn(const Conversation& conversation) {
  const Shared<Message> last = conversation.sendingMessages.last();
  return last ? last->order : 0;
}

// Whose next message is marked on which of those that are there.
std::set<MessageId> typingMarks(const Conversation& conversation, const std::vector<ThreadEntry>& thread) {
  std::set<MessageId> marks;
  for (const UserId& user : conversation.usersTyping) {
    const auto isStart = [&](const ThreadEntry& entry) {
      return entry.isFirst && entry.message->senderTargetId == user;
    };
    const auto found = std::find_if(thread.rbegin(), thread.rend(), isStart);
    if (found != thread.rend()) marks.insert(found->message->id);
  }
  return marks;
}

UserId writerIn(const Conversation& conversation, const UserId& localUserId) {  // "": nobody writes
  for (const UserId& user : conversation.usersTyping) {
    if (user != localUserId) return user;
  }
  return {};
}

}  // namespace

void MessageList::mapState(const kelta::State& store, Props& props) {
  props.localUserId = store[slices::LocalUserId];
  props.formFactor = store[slices::FormFactor];
}

void MessageList::init() { _lastSent = lastSentIn(*props.conversation); }

void MessageList::willUpdate(const Props& next) { _lastSent = std::max(_lastSent, lastSentIn(*next.conversation)); }

void MessageList::follow(const Object& frame) {
  constexpr double NEARLY = 5;
  const double end = frame.get(CanvasExtent).y - frame.get(WindowSize).y;
  setState(&MessageListState::width, frame.get(WindowSize).x);
  props.onMoved(frame.get(CanvasPosition).y + NEARLY >= end);
}

Element MessageList::render() {
  constexpr double FREE_SIDE = 44, MORE_ON_WIDE = 112;
  const Conversation& conversation = *props.conversation;
  const bool isGroup = !conversation.isOneToOne();
  const double free = FREE_SIDE + (props.formFactor == FormFactor::WIDE ? MORE_ON_WIDE : 0);
  const double bubbleWidth = state.width - BubbleSizes::FAR_SIDE - BubbleSizes::NEAR_SIDE - free;

  const std::vector<ThreadEntry> thread = bubbleWidth > 0 ? threadOf(conversation) : std::vector<ThreadEntry>();
  const std::set<MessageId> typing = isGroup ? typingMarks(conversation, thread) : std::set<MessageId>();
  Children rows = {{"History", props.history}};
  rows.reserve(thread.size() + 2);
  for (const ThreadEntry& entry : thread) {
    const Message& message = *entry.message;
    if (entry.isAfterPause) rows.push_back({"Time-" + message.id, SystemNotice(message.sent.GetLongRelativeTime())});
    rows.push_back({message.id, make<MessageRow>({.entry = entry,
                                                  .bubbleWidth = bubbleWidth,
                                                  .isOwn = message.senderTargetId == props.localUserId,
                                                  .isGroup = isGroup,
                                                  .isTyping = typing.contains(message.id)})});
  }
  if (const UserId writer = isGroup ? UserId() : writerIn(conversation, props.localUserId); !writer.empty()) {
    rows.push_back({"Typing", TypingBubble(writer)});
  }
  const auto heed = [this](Object& frame) { follow(frame); };
  return make<scroller::Scroller>(
      {.items = std::move(rows),
       .loadPrevious = props.loadOlder,
       .focusLock = _lastSent,
       .attributes = {PaddingBottom = 10, ScrollBarThickness = 5, ScrollBarColor = appTheme().ScrollBar,
                      Elastic = Pull::Always, changed(CanvasPosition) = heed, changed(WindowSize) = heed}});
}

}  // namespace chat
