#include <algorithm>
#include <map>
#include <set>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/Unsent.h"
#include "chat/sync/newest.h"
#include "chat/sync/reports.h"
#include "chat/sync/sending.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace chat {

namespace {

struct Turns {
  std::map<ConversationId, Newest> ofReading, ofNews;
};

struct Missing {
  std::set<ConversationId> news;  // the last try to get them has failed
};

Shared<Conversation> conversationIn(const Session& session, const ConversationId& id) {
  return session.state()[slices::Conversations].get(id);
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

// From the newest back to what is known. `toldAt`: when the host told of them, if it did.
Promise<std::vector<Message>> fetchNews(Session& session, ConversationId conversationId, std::optional<double> toldAt) {
  constexpr int FIRST_PAGE = 4;
  constexpr int LARGEST_PAGE = 50;
  std::vector<Message> messages;
  std::set<MessageId> ids;
  for (int size = FIRST_PAGE;; size = std::min(2 * size, LARGEST_PAGE)) {
    const MessageId start = messages.empty() ? MessageId() : messages.back().id;
    MessagePage page;
    try {
      page = co_await requests::GetMessages(session.networking, conversationId, size, start);
    } catch (const Failure&) {
      if (messages.empty()) throw;
      break;  // it goes on from this gap another time
    }
    if (toldAt && messages.empty()) reports::receivedMessage(engine::now() - *toldAt);
    bool hasMore = false;
    for (const Message& message : page.messages) {
      if (!ids.insert(message.id).second) continue;
      if (!messages.empty()) messages.back().previousMessageId = message.id;
      messages.push_back(message);
      hasMore = true;
    }
    const Shared<Conversation> conversation = conversationIn(session, conversationId);
    if (page.isLast || !hasMore || !conversation || reachesKnown(messages, conversation->messages)) break;
  }
  co_return messages;
}

Promise<Done> fetchSender(Session& session, UserId userId) {
  const std::string name = co_await requests::GetUserName(session.networking, userId);
  if (session.state()[slices::Users].contains(userId)) co_return Done{};  // a list has told of them meanwhile
  session.dispatch(actions::AddUser{share(User::fromData(userId, name, false))});
  (void)thunks::ApiFetchUsersPresences(session, {userId});
  co_return Done{};
}

const Fetch<Done(Session&, UserId)> SENDER{"ChatSender", fetchSender};

// Who has left the conversation is in none of its lists. Each is asked for once, however much they have written.
void learnSenders(Session& session, const std::vector<Message>& messages) {
  for (const Message& message : messages) {
    const UserId id = message.senderTargetId;
    const kelta::State state = session.state();
    const bool isStranger = !id.empty() && !state[slices::Users].contains(id);
    if (isStranger && SENDER.GetFetchingStatus(state, id) == RetrievalStatus::NotStarted)
      (void)insist(session, [&session, id] { return SENDER(session, id); });
  }
}

// Messages come in any order and more than once: what is new decides, at the moment when they are stored. Older ones
// than those that are here are no news.
Promise<Done> receive(Session& session, ConversationId conversationId, std::vector<Message> messages,
                      MessageId olderThan = {}) {
  co_await settleOwn(session, conversationId, messages);
  const Shared<Conversation> conversation = conversationIn(session, conversationId);
  if (!conversation || messages.empty()) co_return Done{};
  const UserId& user = session.state()[slices::LocalUserId];
  const std::vector<Message> unknown = newIn(messages, *conversation);
  const bool marksUnread = olderThan.empty() && !conversation->hasUnreadMessages &&
                           std::ranges::any_of(unknown, [&](const Message& message) {
                             return !message.read && message.senderTargetId != user;
                           });
  session.dispatch(actions::ReceivedMessages{conversationId, messages, marksUnread, olderThan});
  if (marksUnread) {
    session.dispatch(actions::IncrementUnreadConversationCount{});
    (void)thunks::GetUnreadConversationCount(session);  // a count on its way may know of it already
  }
  forgetArrived(session, conversationId, unknown);
  learnSenders(session, unknown);
  co_return Done{};
}

Promise<Done> fetchOlder(Session& session, ConversationId conversationId) {
  constexpr int PAGE_SIZE = 30;
  while (const Shared<Conversation> conversation = conversationIn(session, conversationId)) {
    MessageId start;
    for (const Shared<Message>& message : conversation->messages) {  // the newest gap
      if (!message->previousMessageId || start.empty()) start = message->id;
    }
    const MessagePage page = co_await requests::GetMessages(session.networking, conversationId, PAGE_SIZE, start);
    const Shared<Conversation> present = conversationIn(session, conversationId);
    const bool hasNews = present && !newIn(page.messages, *present).empty();
    if (page.isLast) session.dispatch(actions::FetchedOldestMessage{conversationId});
    co_await receive(session, conversationId, page.messages, start);
    if (hasNews || page.isLast || page.messages.empty()) break;  // else it has only closed a gap
  }
  co_return Done{};
}

Promise<Done> tellRead(Session& session, ConversationId conversationId, MessageId newestUnread) {
  rememberRead(session.store, conversationId, newestUnread);
  const Newest::Turn turn = engine::local<Turns>().ofReading[conversationId].begin();
  const auto tell = [&session, conversationId, newestUnread] {
    return requests::MarkAsRead(session.networking, conversationId, newestUnread);
  };
  co_await insist(session, tell, turn);
  if (!turn.isCurrent()) co_return Done{};
  rememberRead(session.store, conversationId, {});
  (void)thunks::GetUnreadConversationCount(session);  // one asked for meanwhile may not know of it
  co_return Done{};
}

Promise<Done> tellReadEarlier(Session& session, ConversationId conversationId, MessageId newestUnread) {
  co_await tellRead(session, conversationId, newestUnread);
  co_return co_await thunks::GetConversations(session, {conversationId});
}

Promise<Done> fetchLatest(Session& session, std::vector<ConversationId> conversationIds) {
  std::vector<Promise<Done>> news;
  for (const Message& message : co_await requests::GetLatestMessages(session.networking, conversationIds)) {
    const Shared<Conversation> conversation = conversationIn(session, message.conversationId);
    if (!conversation) continue;
    if (conversation->messages.empty()) {
      news.push_back(receive(session, message.conversationId, {message}));
    } else if (!reachesKnown({message}, conversation->messages)) {
      news.push_back(thunks::HearNews(session, message.conversationId));
    }
  }
  for (const Promise<Done>& fetch : news) (void)co_await fetch.outcome();
  co_return Done{};
}

Promise<Done> getNews(Session& session, ConversationId conversationId, std::optional<double> toldAt) {
  if (!conversationIn(session, conversationId)) {
    co_return co_await thunks::GetConversations(session, {conversationId});
  }
  const std::vector<Message> messages = co_await fetchNews(session, conversationId, toldAt);
  co_return co_await receive(session, conversationId, messages);
}

Promise<Done> hearNews(Session& session, ConversationId conversationId, std::optional<double> toldAt) {
  std::set<ConversationId>& missing = engine::local<Missing>().news;
  missing.erase(conversationId);
  try {
    co_return co_await getNews(session, conversationId, toldAt);
  } catch (const Failure&) {
    missing.insert(conversationId);
    throw;
  }
}

}  // namespace

const Fetch<Done(Session&, ConversationId)> thunks::GetOlderMessages{"ChatOlderMessages", fetchOlder};

Promise<Done> thunks::GetLatestMessages(Session& session, std::vector<ConversationId> conversationIds) {
  if (conversationIds.empty()) return {};
  return insist(session, [&session, conversationIds] { return fetchLatest(session, conversationIds); });
}

Promise<Done> thunks::HearNews(Session& session, ConversationId conversationId) {
  const Newest::Turn turn = engine::local<Turns>().ofNews[conversationId].begin();
  return insist(
      session, [&session, conversationId, now = engine::now()] { return hearNews(session, conversationId, now); },
      turn);
}

void thunks::HearMissingNews(Session& session, std::optional<ConversationId> of) {
  for (const ConversationId& id : std::set(engine::local<Missing>().news)) {
    if ((!of || id == *of) && conversationIn(session, id)) (void)hearNews(session, id, {});
  }
}

Promise<Done> thunks::GetNewMessages(Session& session, ConversationId conversationId) {
  return getNews(session, std::move(conversationId), {});
}

void thunks::MarkConversationAsRead(Session& session, ConversationId conversationId) {
  const Shared<Conversation> conversation = conversationIn(session, conversationId);
  if (!conversation) return;
  MessageId newestUnread;
  for (const Shared<Message>& message : conversation->messages) {
    if (!message->read) newestUnread = message->id;
  }
  if (newestUnread.empty() && !conversation->hasUnreadMessages) return;
  if (conversation->hasUnreadMessages) {
    unreadCounts().drop();
    session.dispatch(actions::DecrementUnreadConversationCount{});
  }
  session.dispatch(actions::ReadConversation{conversationId});
  (void)tellRead(session, conversationId, newestUnread);
}

void thunks::TellWhatWasRead(Session& session) {
  for (const auto& [id, newest] : recallRead(session.store)) (void)tellReadEarlier(session, id, newest);
}

Promise<Done> thunks::ReceivedUserTyping(Session& session, ConversationId conversationId, UserId userId) {
  constexpr double TYPING_INDICATOR_LIFETIME = 8;
  using Typing = std::map<std::pair<ConversationId, UserId>, Newest>;
  const Newest::Turn turn = engine::local<Typing>()[{conversationId, userId}].begin();
  session.dispatch(actions::SetUserTyping{conversationId, userId, true});
  co_await wait(TYPING_INDICATOR_LIFETIME);
  if (turn.isCurrent()) session.dispatch(actions::SetUserTyping{conversationId, userId, false});
  co_return Done{};
}

Promise<Done> thunks::PostTypingStatus(Session& session, ConversationId conversationId, bool isTyping) {
  return requests::PostTypingStatus(session.networking, conversationId, isTyping);
}

}  // namespace chat
