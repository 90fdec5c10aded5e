#pragma once

#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "chat/records/Conversation.h"
#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(chat)

namespace chat {
ENUMERATION(SendingResult, SENT, MODERATED, FAILED);
}

// They keep the store in step with the chat service. What a log-out overtakes ends there.
namespace chat::thunks {

// All that the chat starts with. `AppLoaded` is true once the first conversations are here; with the chat switched off
// (`ChatSettings`) none are asked for.
extern const Fetch<Done()> FetchChatData;
extern const Fetch<Done()> FetchChatSettings;

// The next page of the list. After the last one come the friends to whom nobody has written yet.
extern const Fetch<Done()> GetLocalUserConversations;
Promise<Done> GetConversations(kelta::Store& store, const Networking& networking,
                               std::vector<ConversationId> conversationIds);
// Shows it over the list; from outside the chat, where it may not be known yet.
Promise<Done> OpenConversation(kelta::Store& store, const Networking& networking, ConversationId conversationId);
Promise<Done> GetUnreadConversationCount(kelta::Store& store, const Networking& networking);
// What may have been missed while the realtime connection was down.
Promise<Done> RefreshConversations(kelta::Store& store, const Networking& networking);
void AddFriendsWithoutConversation(kelta::Store& store);

// The last thing said in each; of a conversation that is known further back, all that is new.
Promise<Done> GetLatestMessages(kelta::Store& store, const Networking& networking,
                                std::vector<ConversationId> conversationIds);
Promise<Done> GetNewMessages(kelta::Store& store, const Networking& networking, ConversationId conversationId);
// The page before those that are here, or the newest where none are.
extern const Fetch<Done(ConversationId)> GetOlderMessages;
void MarkConversationAsRead(kelta::Store& store, const Networking& networking, ConversationId conversationId);
// The user's typing shows for 8 seconds.
Promise<Done> ReceivedUserTyping(kelta::Store& store, ConversationId conversationId, UserId userId);
Promise<Done> PostTypingStatus(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                               bool isTyping);

// What a person sends stands in the conversation at once, and stays there with a mark if it could not be sent. The
// messages of one conversation leave in their order, each once.
Promise<SendingResult> SendMessage(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                                   std::string text, std::vector<std::string> decorators = {});
Promise<SendingResult> SendGameLinkMessage(kelta::Store& store, const Networking& networking,
                                           ConversationId conversationId, UniverseId universeId);

// What has come of it arrives as from the others, with an event. A failure is shown to the person, but for the first
// three: they are left to the screen that waits.
Promise<ConversationId> CreateConversation(kelta::Store& store, const Networking& networking,
                                           Conversation draft);  // with one person it is no group
Promise<ConversationId> StartOneToOneConversation(kelta::Store& store, const Networking& networking,
                                                  Conversation draft);  // in place of the draft
Promise<Done> AddUsersToConversation(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                                     std::vector<UserId> userIds);
Promise<Done> RemoveUserFromConversation(kelta::Store& store, const Networking& networking,
                                         ConversationId conversationId, UserId userId);  // the local user leaves
Promise<Done> RenameGroupConversation(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                                      std::string title);

// A game that everybody in the conversation sees first.
Promise<Done> PinGame(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                      UniverseId universeId);
extern const Fetch<Done(ConversationId)> UnpinGame;

extern const Fetch<Done()> GetMostRecentlyPlayedGames;
extern const Fetch<Done(PlaceId)> GetPlaceInfo;
extern const Fetch<Done(std::string imageToken, int width, int height)> GetPlaceThumbnail;  // ends with one or with ""
// What the local user calls them, as far as it is not known.
Promise<Done> GetUnknownAliases(kelta::Store& store, const Networking& networking, std::vector<UserId> userIds);

}  // namespace chat::thunks
