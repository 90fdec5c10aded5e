#include "chat/sync/sending.h"

#include <algorithm>
#include <functional>
#include <map>
#include <ranges>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/Unsent.h"
#include "chat/sync/reports.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/chat/requests.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/askAnew.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

constexpr double JUST_AFTER = 0.001;  // in seconds

using Post = std::function<Promise<HttpResponse>()>;

// The last message that has left for each conversation.
Promise<Sending>& lastFor(const ConversationId& conversationId) {
  return engine::local<std::map<ConversationId, Promise<Sending>>>()[conversationId];
}

bool saysTheSame(const Message& a, const Message& b) {
  return a.messageType == b.messageType && a.content == b.content && a.gameLink == b.gameLink;
}

bool mayBe(const Message& arrived, const Message& unsent) {
  const bool isLater = timeOf(arrived) > unsent.begun;
  return unsent.mayHaveArrived && isLater && saysTheSame(arrived, unsent) && !unsent.others.contains(arrived.id);
}

// By the service's clock. What is sent from now on arrives later.
double lastTimeIn(const Conversation& conversation) {
  const Shared<Message> newest = conversation.messages.last();
  return newest ? timeOf(*newest) : conversation.lastUpdated.GetUnixTimestamp();
}

// After all that the conversation shows, and will show once its messages are there; without any, not before now.
DateTime timeToShow(const Conversation& conversation) {
  double last = lastTimeIn(conversation);
  if (conversation.messages.empty()) last = std::max(last, DateTime::now().GetUnixTimestamp());
  if (const auto unsent = conversation.sendingMessages.last()) last = std::max(last, timeOf(*unsent));
  return DateTime::fromUnixTimestamp(last + JUST_AFTER);
}

void remember(const Session& session, const ConversationId& conversationId) {
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(conversationId);
  rememberUnsent(session.store, conversationId, conversation ? conversation->sendingMessages : SendingMessages());
}

Message begin(Session& session, Message message) {
  static int count = 0;
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(message.conversationId);
  message.id = Message::newSendingId();
  message.senderTargetId = session.state()[slices::LocalUserId];
  message.senderType = "User";
  message.order = ++count;
  if (conversation) {
    message.sent = timeToShow(*conversation);
    message.begun = lastTimeIn(*conversation);
  }
  session.dispatch(actions::SendingMessage{message});
  remember(session, message.conversationId);
  return message;
}

SendingResult fail(Session& session, const Message& message) {
  session.dispatch(actions::MessageFailedToSend{message.conversationId, message.id});
  remember(session, message.conversationId);
  return SendingResult::FAILED;
}

// A message has the service's time once it has arrived. What was sent after it stays below it, also if it is refused,
// and what says the same is another one.
void tellOthers(Session& session, const Message& arrived, int order) {
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(arrived.conversationId);
  if (!conversation) return;
  for (const Shared<Message>& message : conversation->sendingMessages) {
    Message other = *message;
    if (saysTheSame(arrived, other)) other.others.insert(arrived.id);
    if (other.order >= order && timeOf(other) <= timeOf(arrived))
      other.sent = DateTime::fromUnixTimestamp(timeOf(arrived) + JUST_AFTER);
    if (other != *message) session.dispatch(actions::SendingMessage{std::move(other)});
  }
}

// What the service has made of a message, as the reply to its sending tells.
void receiveSent(Session& session, const Message& message, const Json& reply) {
  try {
    const Message sent = Message::fromSentWeb(reply, message.conversationId, session.state()[slices::LocalUserId]);
    session.dispatch(actions::ReceivedMessages{message.conversationId, {sent}});
    tellOthers(session, sent, message.order);
  } catch (const JsonError&) {
    (void)thunks::HearNews(session, message.conversationId);
  }
}

SendingResult take(Session& session, const Message& message, const Json& reply) {
  const std::string result = textIn(reply, "resultType");
  if (result != "Success" && result != "Moderated") return fail(session, message);
  if (result == "Moderated") {
    session.dispatch(actions::MessageModerated{message.conversationId, message.id});
  } else {
    session.dispatch(actions::SentMessage{message.conversationId, message.id});
    receiveSent(session, message, reply);
  }
  remember(session, message.conversationId);
  return result == "Success" ? SendingResult::SENT : SendingResult::MODERATED;
}

// What waits behind a message that had no connection has none either.
Promise<Sending> deliver(Session& session, Message message, Post post, Promise<Sending> before) {
  const bool isBehind = !before.isSettled();
  const Result<Sending> last = co_await before.outcome();
  bool isOffline = isBehind && last.isSuccess() && last.unwrap().result == SendingResult::OFFLINE;
  std::optional<int> status;
  try {
    if (!isOffline) {
      const double begun = engine::now();
      const HttpResponse reply = co_await post();
      status = reply.responseCode;
      reports::sentMessage(engine::now() - begun);
      co_return {take(session, message, reply.responseBody), status};
    }
  } catch (const Failure& failure) {
    const auto* const unsent = dynamic_cast<const RequestFailure*>(&failure);
    if (unsent) status = unsent->StatusCode;
    if (mayHaveBeenDone(failure)) {
      session.dispatch(actions::MessageMayHaveArrived{message.conversationId, message.id});
      co_return {SendingResult::UNKNOWN, status};
    }
    isOffline = unsent && unsent->HttpError != HttpProblem::OK;
  }
  fail(session, message);
  co_return {isOffline ? SendingResult::OFFLINE : SendingResult::FAILED, status};
}

Promise<bool> hasArrived(Session& session, Message message) {
  co_await thunks::GetNewMessages(session, message.conversationId);
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(message.conversationId);
  co_return !conversation || !conversation->sendingMessages.contains(message.id);
}

// After a lost answer the conversation tells. Those behind the message do not wait for that.
Promise<Sending> learnOutcome(Session& session, Message message, Promise<Sending> delivery) {
  const Sending sending = co_await delivery;
  if (sending.result != SendingResult::UNKNOWN) co_return sending;
  const bool isSent = co_await hasComeTrue(session, [&session, message] { return hasArrived(session, message); });
  co_return {isSent ? SendingResult::SENT : fail(session, message), sending.status};
}

Promise<Sending> send(Session& session, Message message, Post post) {
  const Message begun = begin(session, std::move(message));
  Promise<Sending>& last = lastFor(begun.conversationId);
  last = deliver(session, begun, std::move(post), last);
  return learnOutcome(session, begun, last);
}

}  // namespace

Promise<Done> settleOwn(Session& session, ConversationId conversationId, std::vector<Message> messages) {
  const kelta::State state = session.state();
  const Shared<Conversation> conversation = state[slices::Conversations].get(conversationId);
  const bool mayComeFromHere =
      conversation && std::ranges::any_of(messages, [&](const Message& message) {
        return message.senderTargetId == state[slices::LocalUserId] && !conversation->messages.contains(message.id);
      });
  if (mayComeFromHere) (void)co_await Promise(lastFor(conversationId)).outcome();
  co_return Done{};
}

void forgetArrived(Session& session, const ConversationId& conversationId, const std::vector<Message>& arrived) {
  bool hasFound = false;
  for (const Message& message : arrived | std::views::reverse) {  // the oldest first, as they were sent
    const kelta::State state = session.state();
    const Shared<Conversation> conversation = state[slices::Conversations].get(conversationId);
    if (!conversation || message.senderTargetId != state[slices::LocalUserId]) continue;
    for (const Shared<Message>& unsent : conversation->sendingMessages) {
      if (!mayBe(message, *unsent)) continue;
      session.dispatch(actions::SentMessage{conversationId, unsent->id});
      tellOthers(session, message, unsent->order);
      hasFound = true;
      break;
    }
  }
  if (hasFound) remember(session, conversationId);
}

void forgetRefused(Session& session, const ConversationId& conversationId, const UniverseId& game) {
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(conversationId);
  if (!conversation) return;
  for (const Shared<Message>& message : conversation->sendingMessages) {
    const bool isRefused = message->failed || message->moderated;
    if (isRefused && message->gameLink == game) session.dispatch(actions::SentMessage{conversationId, message->id});
  }
  remember(session, conversationId);
}

Promise<Sending> thunks::SendMessage(Session& session, ConversationId conversationId, std::string text,
                                     std::vector<std::string> decorators) {
  return send(session,
              {.conversationId = conversationId, .messageType = std::string(MessageTypes::PlainText), .content = text},
              [&session, conversationId, text, decorators = std::move(decorators)] {
                return requests::ChatSendMessage(session.networking, conversationId, text, decorators);
              });
}

Promise<Sending> thunks::SendGameLinkMessage(Session& session, ConversationId conversationId, UniverseId universeId) {
  if (universeId.empty()) return Promise<Sending>::resolve({});
  return send(
      session,
      {.conversationId = conversationId, .messageType = std::string(MessageTypes::Link), .gameLink = universeId},
      [&session, conversationId, universeId] {
        return requests::ChatSendGameLinkMessage(session.networking, conversationId, universeId);
      });
}

}  // namespace chat
