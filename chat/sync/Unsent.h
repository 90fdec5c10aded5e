#pragma once

#include <utility>
#include <vector>

#include "chat/records/Message.h"

namespace kelta {
class Store;
}

// Messages that have not been sent when the program ends, or when the user signs out, stand in their conversation again
// when the same user is back: marked as such, unless they have arrived after all. The device's storage keeps them for a
// week, each user's apart.
namespace chat {

void rememberUnsent(const kelta::Store& store, const ConversationId& conversationId, const SendingMessages& messages);
std::vector<Message> recallUnsent(const kelta::Store& store, const std::vector<ConversationId>& conversationIds);

// So is kept how far the user has read, until the service has heard of it: then the newest message is "".
void rememberRead(const kelta::Store& store, const ConversationId& conversationId, const MessageId& newest);
std::vector<std::pair<ConversationId, MessageId>> recallRead(const kelta::Store& store);

}  // namespace chat
