#include "chat/sync/sending.h"

#include <algorithm>
#include <functional>
#include <map>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/Unsent.h"
#include "chat/sync/reports.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/chat/requests.h"
#include "common/http/Networking.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

constexpr double JUST_AFTER = 0.001;  // in seconds

using Post = std::function<Promise<Json>()>;

// The last message that has left for each conversation. A log-out ends them all.
Promise<SendingResult>& lastFor(const ConversationId& conversationId) {
  struct Queues {
    int session = 0;
    std::map<ConversationId, Promise<SendingResult>> last;
  };
  Queues& queues = engine::local<Queues>();
  if (queues.session != HttpCanceller::currentSession()) queues = {HttpCanceller::currentSession(), {}};
  return queues.last[conversationId];
}

bool saysTheSame(const Message& a, const Message& b) {
  return a.messageType == b.messageType && a.content == b.content && a.gameLink == b.gameLink;
}

// After all that the conversation shows.
DateTime timeToShow(const Conversation* conversation) {
  if (!conversation || (conversation->messages.empty() && conversation->sendingMessages.empty()))
    return DateTime::now();
  double newest = 0;
  if (const auto message = conversation->messages.last()) newest = message->sent.GetUnixTimestamp();
  if (const auto message = conversation->sendingMessages.last())
    newest = std::max(newest, message->sent.GetUnixTimestamp());
  return DateTime::fromUnixTimestamp(newest + JUST_AFTER);
}

Message begin(kelta::Store& store, Message message) {
  static int count = 0;
  const Shared<Conversation> conversation = store.state()[slices::Conversations].get(message.conversationId);
  message.id = Message::newSendingId();
  message.senderTargetId = store.state()[slices::LocalUserId];
  message.senderType = "User";
  message.sent = timeToShow(conversation.get());
  message.order = ++count;
  store.dispatch(actions::SendingMessage{message});
  rememberUnsent(store, message.conversationId);
  return message;
}

SendingResult fail(kelta::Store& store, const Message& message, bool mayHaveArrived) {
  store.dispatch(actions::MessageFailedToSend{message.conversationId, message.id, mayHaveArrived});
  rememberUnsent(store, message.conversationId);
  return SendingResult::FAILED;
}

SendingResult take(kelta::Store& store, const Networking& networking, const Message& message, const Json& reply) {
  const auto result = reply["resultType"].text();
  if (result != "Success" && result != "Moderated") return fail(store, message, false);
  if (result == "Moderated") {
    store.dispatch(actions::MessageModerated{message.conversationId, message.id});
  } else {
    store.dispatch(actions::SentMessage{message.conversationId, message.id});
    receiveSent(store, networking, message.conversationId, reply);
  }
  rememberUnsent(store, message.conversationId);
  return result == "Success" ? SendingResult::SENT : SendingResult::MODERATED;
}

Promise<SendingResult> deliver(kelta::Store& store, const Networking& networking, Message message, Post post,
                               Promise<SendingResult> before) {
  const int session = HttpCanceller::currentSession();
  const double begun = engine::now();
  (void)co_await before.outcome();
  if (session != HttpCanceller::currentSession()) co_return SendingResult::FAILED;  // the user has left
  try {
    const Json reply = co_await post();
    reports::sentMessage(engine::now() - begun);
    co_return take(store, networking, message, reply);
  } catch (const RequestFailure& failure) {
    co_return fail(store, message, failure.mayHaveBeenDone());
  } catch (const Failure&) {
    co_return fail(store, message, false);
  }
}

Promise<SendingResult> send(kelta::Store& store, const Networking& networking, Message message, Post post) {
  Promise<SendingResult>& last = lastFor(message.conversationId);
  return last = deliver(store, networking, begin(store, std::move(message)), std::move(post), last);
}

}  // namespace

void receiveSent(kelta::Store& store, const Networking& networking, const ConversationId& conversationId,
                 const Json& reply) {
  try {
    const Message sent = Message::fromSentWeb(reply, conversationId, store.state()[slices::LocalUserId]);
    store.dispatch(actions::ReceivedMessages{conversationId, {sent}});
  } catch (const JsonError&) {
    (void)thunks::GetNewMessages(store, networking, conversationId);
  }
}

Promise<Done> settleOwn(kelta::Store& store, ConversationId conversationId, std::vector<Message> messages) {
  const kelta::State state = store.state();
  const Shared<Conversation> conversation = state[slices::Conversations].get(conversationId);
  const bool mayComeFromHere =
      conversation && std::ranges::any_of(messages, [&](const Message& message) {
        return message.senderTargetId == state[slices::LocalUserId] && !conversation->messages.contains(message.id);
      });
  if (mayComeFromHere) (void)co_await Promise(lastFor(conversationId)).outcome();
  co_return Done{};
}

void forgetArrived(kelta::Store& store, const ConversationId& conversationId, const std::vector<Message>& arrived) {
  for (const Message& message : arrived) {
    const kelta::State state = store.state();
    const Shared<Conversation> conversation = state[slices::Conversations].get(conversationId);
    if (!conversation || message.senderTargetId != state[slices::LocalUserId]) continue;
    for (const Shared<Message>& unsent : conversation->sendingMessages) {
      const bool isLater = message.sent.GetUnixTimestamp() > unsent->sent.GetUnixTimestamp() - 2 * JUST_AFTER;
      if (!unsent->mayHaveArrived || !isLater || !saysTheSame(message, *unsent)) continue;
      store.dispatch(actions::SentMessage{conversationId, unsent->id});
      rememberUnsent(store, conversationId);
      break;
    }
  }
}

Promise<SendingResult> thunks::SendMessage(kelta::Store& store, const Networking& networking,
                                           ConversationId conversationId, std::string text,
                                           std::vector<std::string> decorators) {
  return send(store, networking,
              {.conversationId = conversationId, .messageType = std::string(MessageTypes::PlainText), .content = text},
              [&networking, conversationId, text, decorators = std::move(decorators)] {
                return requests::ChatSendMessage(networking, conversationId, text, decorators);
              });
}

Promise<SendingResult> thunks::SendGameLinkMessage(kelta::Store& store, const Networking& networking,
                                                   ConversationId conversationId, UniverseId universeId) {
  if (universeId.empty()) return Promise<SendingResult>::resolve(SendingResult::FAILED);
  return send(
      store, networking,
      {.conversationId = conversationId, .messageType = std::string(MessageTypes::Link), .gameLink = universeId},
      [&networking, conversationId, universeId] {
        return requests::ChatSendGameLinkMessage(networking, conversationId, universeId);
      });
}

}  // namespace chat
