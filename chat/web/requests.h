#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "chat/records/Conversation.h"
#include "common/SharedNames.h"
#include "common/http/Networking.h"
#include "common/users/User.h"

SHARED_NAMES(chat)

namespace chat {

// The service has understood a call and will not do what it asks: of a title, because it holds words that nobody may
// say.
class Refused : public Refusal {
 public:
  Refused() : Refusal("The chat service has refused") {}
};

struct ConversationPage {
  std::vector<Conversation> conversations = {};  // the latest first
  std::vector<User> people = {};                 // who takes part in them, each once
  bool isLast = false;
};

struct MessagePage {
  std::vector<Message> messages = {};  // the newest first; each but the last knows the one before it
  bool isLast = false;                 // nothing is older
};

struct ChatSettingsReply {
  std::optional<bool> chatEnabled = {}, isActiveChatUser = {};
};

// The chat service. What reads is tried again while the connection fails; what acts is not, so that the person hears of
// it soon and nothing happens twice.
namespace requests {

Promise<ConversationPage> GetUserConversations(const Networking& networking, int pageNumber, int pageSize);
Promise<ConversationPage> GetConversations(const Networking& networking, std::vector<ConversationId> conversationIds);
Promise<std::vector<Message>> GetLatestMessages(const Networking& networking,
                                                std::vector<ConversationId> conversationIds);  // one of each
Promise<MessagePage> GetMessages(const Networking& networking, ConversationId conversationId, int pageSize,
                                 MessageId olderThan = {});
Promise<int> GetUnreadConversationCount(const Networking& networking);
Promise<ChatSettingsReply> GetChatSettings(const Networking& networking);
Promise<std::string> GetUserName(const Networking& networking, UserId userId);

Promise<Conversation> StartOneToOneConversation(const Networking& networking, UserId userId);  // without its title
Promise<Conversation> StartGroupConversation(const Networking& networking, Conversation draft);
Promise<Done> AddUsersToConversation(const Networking& networking, ConversationId conversationId,
                                     std::vector<UserId> userIds);
Promise<Done> RemoveUserFromConversation(const Networking& networking, ConversationId conversationId, UserId userId);
Promise<Done> RenameGroupConversation(const Networking& networking, ConversationId conversationId, std::string title);
Promise<Done> PinGame(const Networking& networking, ConversationId conversationId, UniverseId universeId);
Promise<Done> UnpinGame(const Networking& networking, ConversationId conversationId);

Promise<Done> PostTypingStatus(const Networking& networking, ConversationId conversationId, bool isTyping);
Promise<Done> MarkAsRead(const Networking& networking, ConversationId conversationId, MessageId endMessageId);

// The games that the user has played last, the latest first. None where there is no such sort.
Promise<std::vector<PlaceId>> GetMostRecentlyPlayedGames(const Networking& networking);

}  // namespace requests

}  // namespace chat
