#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "common/Ids.h"

class Networking;

// What the chat service takes from the chat and from game invites. Each gives the reply's body.
namespace requests {

Promise<Json> ChatSendMessage(const Networking& networking, ConversationId conversationId, std::string messageText,
                              std::vector<std::string> decorators = {});
Promise<Json> ChatSendGameLinkMessage(const Networking& networking, ConversationId conversationId,
                                      UniverseId universeId, std::vector<std::string> decorators = {});
Promise<Json> ChatStartOneToOneConversation(const Networking& networking, UserId userId);

}  // namespace requests
