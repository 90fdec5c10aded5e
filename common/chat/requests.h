#pragma once

#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/Ids.h"
#include "common/http/Networking.h"

// What the chat service takes from the chat and from game invites.
namespace requests {

Promise<HttpResponse> ChatSendMessage(const Networking& networking, ConversationId conversationId,
                                      std::string messageText, std::vector<std::string> decorators = {});
Promise<HttpResponse> ChatSendGameLinkMessage(const Networking& networking, ConversationId conversationId,
                                              UniverseId universeId, std::vector<std::string> decorators = {});
Promise<HttpResponse> ChatStartOneToOneConversation(const Networking& networking, UserId userId);

}  // namespace requests
