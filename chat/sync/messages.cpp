#include <algorithm>
#include <map>
#include <set>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/reports.h"
#include "chat/sync/sending.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

Shared<Conversation> conversationIn(const kelta::Store& store, const ConversationId& id) {
  return store.state()[slices::Conversations].get(id);
}

std::vector<Message> newIn(const std::vector<Message>& messages, const Conversation& conversation) {
  std::vector<Message> unknown;
  std::ranges::copy_if(messages, std::back_inserter(unknown),
                       [&](const Message& message) { return !conversation.messages.contains(message.id); });
  return unknown;
}

// Whether one of them is known together with what was said before it, as far as anything is.
bool reachesKnown(const std::vector<Message>& messages, const Messages& known) {
  return known.empty() || std::ranges::any_of(messages, [&](const Message& message) {
           const Shared<Message> stored = known.get(message.id);
           return stored && (stored->previousMessageId || stored == known.first());
         });
}

// From the newest back to what is known.
Promise<std::vector<Message>> fetchNews(kelta::Store& store, const Networking& networking,
                                        ConversationId conversationId) {
  constexpr int FIRST_PAGE = 4;
  constexpr int LARGEST_PAGE = 50;
  std::vector<Message> messages;
  std::set<MessageId> ids;
  for (int size = FIRST_PAGE;; size = std::min(2 * size, LARGEST_PAGE)) {
    const MessageId start = messages.empty() ? MessageId() : messages.back().id;
    MessagePage page;
    try {
      page = co_await requests::GetMessages(networking, conversationId, size, start);
    } catch (const Failure&) {
      if (messages.empty()) throw;
      break;  // it goes on from this gap another time
    }
    bool hasMore = false;
    for (const Message& message : page.messages) {
      if (!ids.insert(message.id).second) continue;
      if (!messages.empty()) messages.back().previousMessageId = message.id;
      messages.push_back(message);
      hasMore = true;
    }
    const Shared<Conversation> conversation = conversationIn(store, conversationId);
    if (page.isLast || !hasMore || !conversation || reachesKnown(messages, conversation->messages)) break;
  }
  co_return messages;
}

// Messages come in any order and more than once: what is new decides, at the moment when they are stored.
Promise<Done> receive(kelta::Store& store, ConversationId conversationId, std::vector<Message> messages, bool areNews,
                      MessageId olderThan = {}) {
  const UserId user = store.state()[slices::LocalUserId];
  co_await settleOwn(store, conversationId, messages);
  const Shared<Conversation> conversation = conversationIn(store, conversationId);
  const bool isSameUser = store.state()[slices::LocalUserId] == user;  // the next one may be in it too
  if (!isSameUser || !conversation || messages.empty()) co_return Done{};
  const std::vector<Message> unknown = newIn(messages, *conversation);
  const bool marksUnread =
      areNews && !conversation->hasUnreadMessages && std::ranges::any_of(unknown, [&](const Message& message) {
        return !message.read && message.senderTargetId != user;
      });
  store.dispatch(actions::ReceivedMessages{conversationId, messages, marksUnread, olderThan});
  if (marksUnread) store.dispatch(actions::IncrementUnreadConversationCount{});
  forgetArrived(store, conversationId, unknown);
  co_return Done{};
}

Promise<Done> fetchOlder(kelta::Store& store, const Networking& networking, ConversationId conversationId) {
  constexpr int PAGE_SIZE = 30;
  while (const Shared<Conversation> conversation = conversationIn(store, conversationId)) {
    MessageId start;
    for (const Shared<Message>& message : conversation->messages) {  // the newest gap
      if (!message->previousMessageId || start.empty()) start = message->id;
    }
    const MessagePage page = co_await requests::GetMessages(networking, conversationId, PAGE_SIZE, start);
    const Shared<Conversation> present = conversationIn(store, conversationId);
    const bool hasNews = present && !newIn(page.messages, *present).empty();
    if (page.isLast) store.dispatch(actions::FetchedOldestMessage{conversationId});
    co_await receive(store, conversationId, page.messages, false, start);
    if (hasNews || page.isLast || page.messages.empty()) break;  // else it has only closed a gap
  }
  co_return Done{};
}

}  // namespace

const Fetch<Done(ConversationId)> thunks::GetOlderMessages{"ChatOlderMessages", fetchOlder};

Promise<Done> thunks::GetLatestMessages(kelta::Store& store, const Networking& networking,
                                        std::vector<ConversationId> conversationIds) {
  if (conversationIds.empty()) co_return Done{};
  std::vector<Promise<Done>> news;
  for (const Message& message : co_await requests::GetLatestMessages(networking, conversationIds)) {
    const Shared<Conversation> conversation = conversationIn(store, message.conversationId);
    if (!conversation) continue;
    if (conversation->messages.empty()) {
      news.push_back(receive(store, message.conversationId, {message}, false));
    } else if (!reachesKnown({message}, conversation->messages)) {
      news.push_back(GetNewMessages(store, networking, message.conversationId));
    }
  }
  for (const Promise<Done>& fetch : news) (void)co_await fetch.outcome();
  co_return Done{};
}

Promise<Done> thunks::GetNewMessages(kelta::Store& store, const Networking& networking, ConversationId conversationId) {
  if (!conversationIn(store, conversationId)) co_return co_await GetConversations(store, networking, {conversationId});
  const double begun = engine::now();
  const std::vector<Message> messages = co_await fetchNews(store, networking, conversationId);
  reports::receivedMessage(engine::now() - begun);
  co_return co_await receive(store, conversationId, messages, true);
}

void thunks::MarkConversationAsRead(kelta::Store& store, const Networking& networking, ConversationId conversationId) {
  const Shared<Conversation> conversation = conversationIn(store, conversationId);
  if (!conversation) return;
  MessageId newestUnread;
  for (const Shared<Message>& message : conversation->messages) {
    if (!message->read) newestUnread = message->id;
  }
  if (newestUnread.empty() && !conversation->hasUnreadMessages) return;
  if (conversation->hasUnreadMessages) store.dispatch(actions::DecrementUnreadConversationCount{});
  store.dispatch(actions::ReadConversation{conversationId});
  (void)requests::MarkAsRead(networking, conversationId, newestUnread);
}

Promise<Done> thunks::ReceivedUserTyping(kelta::Store& store, ConversationId conversationId, UserId userId) {
  constexpr double TYPING_INDICATOR_LIFETIME = 8;
  using Typing = std::map<std::pair<ConversationId, UserId>, Newest>;
  const Newest::Turn turn = engine::local<Typing>()[{conversationId, userId}].begin();
  store.dispatch(actions::SetUserTyping{conversationId, userId, true});
  co_await wait(TYPING_INDICATOR_LIFETIME);
  if (turn.isCurrent()) store.dispatch(actions::SetUserTyping{conversationId, userId, false});
  co_return Done{};
}

Promise<Done> thunks::PostTypingStatus(kelta::Store&, const Networking& networking, ConversationId conversationId,
                                       bool isTyping) {
  return requests::PostTypingStatus(networking, conversationId, isTyping);
}

}  // namespace chat
