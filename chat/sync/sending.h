#pragma once

#include <vector>

#include "base/Promise.h"
#include "chat/records/Message.h"

class Session;

// A message that the user has sent can come back from the service before the reply to its sending, or when there was no
// reply at all. It shall stand in the conversation once.
namespace chat {

// Waits while one of these that is not known yet can be the one that is on its way from here.
Promise<Done> settleOwn(Session& session, ConversationId conversationId, std::vector<Message> messages);

// Of what was marked as not sent: these have arrived all the same.
void forgetArrived(Session& session, const ConversationId& conversationId, const std::vector<Message>& arrived);

// A shared game that was refused: whoever shared it hears that elsewhere.
void forgetRefused(Session& session, const ConversationId& conversationId, const UniverseId& game);

}  // namespace chat
