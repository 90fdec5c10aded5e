#pragma once

#include <vector>

#include "base/Promise.h"
#include "chat/records/Message.h"

class Json;
class Session;

// A message that the user has sent can come back from the service before the reply to its sending, or when there was no
// reply at all. It shall stand in the conversation once.
namespace chat {

// Waits while one of these that is not known yet can be the one that is on its way from here.
Promise<Done> settleOwn(Session& session, ConversationId conversationId, std::vector<Message> messages);

// What the service has made of a message, as the reply to its sending tells.
void receiveSent(Session& session, const ConversationId& conversationId, const Json& reply);

// Of what was marked as not sent: these have arrived all the same.
void forgetArrived(Session& session, const ConversationId& conversationId, const std::vector<Message>& arrived);

}  // namespace chat
