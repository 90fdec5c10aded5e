#pragma once

#include <functional>

#include "base/Promise.h"
#include "chat/records/Conversation.h"

class Session;

namespace chat {

struct Change {
  ConversationId conversationId;
  std::function<Promise<Done>()> send;
  // Whether it holds in the conversation as the service has it; null: the user is not in it.
  std::function<bool(const Conversation*)> isMade;
};

// The changes of a conversation reach the service in the order in which they were made. One whose answer is lost has
// failed only once the service says that it does not hold.
Promise<Done> carryOut(Session& session, Change change);

}  // namespace chat
