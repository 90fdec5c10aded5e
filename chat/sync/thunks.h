#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "chat/records/Conversation.h"
#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(chat)

namespace chat {
// OFFLINE: it has failed for want of a connection. UNKNOWN: the answer was lost; who has sent it never gets that.
ENUMERATION(SendingResult, SENT, MODERATED, FAILED, OFFLINE, UNKNOWN);

struct Sending {
  SendingResult result = SendingResult::FAILED;
  std::optional<int> status = {};  // of the service's reply, if there was one
};
}  // namespace chat

// They keep the store in step with the chat service. What a log-out overtakes ends there.
namespace chat::thunks {

// All that the chat starts with. `AppLoaded` is true once the first conversations are here; with the chat switched off
// (`ChatSettings`) none are asked for.
extern const Fetch<Done(Session&)> FetchChatData;
Promise<Done> LoadChat(Session& session);  // the same, until it is here: only whoever has called last goes on asking
extern const Fetch<Done(Session&)> FetchChatSettings;

// The next page of the list. After the last one come the friends to whom nobody has written yet.
extern const Fetch<Done(Session&)> GetLocalUserConversations;
Promise<Done> GetConversations(Session& session, std::vector<ConversationId> conversationIds);
Promise<Done> CatchUp(Session& session, ConversationId conversationId);  // what holds of it now, if the user is in it
// Shows it over the list; from outside the chat, where it may not be known yet: the list says that it is coming.
Promise<Done> OpenConversation(Session& session, ConversationId conversationId);
Promise<Done> OpenConversationWith(Session& session, UserId userId);
// Creates it and shows it, unless the person has left for another screen than the list meanwhile.
Promise<Done> StartConversation(Session& session, Conversation draft);
void RemoveConversation(Session& session, const ConversationId& conversationId);  // the user is no longer in it
Promise<Done> GetUnreadConversationCount(Session& session);  // when it falls, also what was read on another device
// What may have been missed while the realtime connection was down.
Promise<Done> RefreshConversations(Session& session);
void AddFriendsWithoutConversation(Session& session);

// The last thing said in each; of a conversation that is known further back, all that is new.
Promise<Done> GetLatestMessages(Session& session, std::vector<ConversationId> conversationIds);
Promise<Done> GetNewMessages(Session& session, ConversationId conversationId);
Promise<Done> HearNews(Session& session, ConversationId conversationId);  // the same, until they are here
// Once more those that the service has refused, of one conversation or of all: somebody is looking there now.
void HearMissingNews(Session& session, std::optional<ConversationId> of = {});
// The page before those that are here, or the newest where none are.
extern const Fetch<Done(Session&, ConversationId)> GetOlderMessages;
void MarkConversationAsRead(Session& session, ConversationId conversationId);
void TellWhatWasRead(Session& session);  // before the program began, and could not be told then
// The user's typing shows for 8 seconds.
Promise<Done> ReceivedUserTyping(Session& session, ConversationId conversationId, UserId userId);
Promise<Done> PostTypingStatus(Session& session, ConversationId conversationId, bool isTyping);

// What a person sends stands in the conversation at once, and stays there with a mark if it could not be sent. The
// messages of one conversation leave in their order, each once.
Promise<Sending> SendMessage(Session& session, ConversationId conversationId, std::string text,
                             std::vector<std::string> decorators = {});
Promise<Sending> SendGameLinkMessage(Session& session, ConversationId conversationId, UniverseId universeId);

// What has come of it arrives as from the others, with an event. A failure is shown to the person, but for the first
// three: they are left to the screen that waits.
Promise<ConversationId> CreateConversation(Session& session,
                                           Conversation draft);  // with one person it is no group
Promise<ConversationId> StartOneToOneConversation(Session& session,
                                                  Conversation draft);  // in place of the draft
Promise<Done> AddUsersToConversation(Session& session, ConversationId conversationId, std::vector<UserId> userIds);
Promise<Done> RemoveUserFromConversation(Session& session, ConversationId conversationId,
                                         UserId userId);  // the local user leaves
Promise<Done> RenameGroupConversation(Session& session, ConversationId conversationId, std::string title);

// A game that everybody in the conversation sees first.
Promise<Done> PinGame(Session& session, ConversationId conversationId, UniverseId universeId);
Promise<Done> UnpinGame(Session& session, ConversationId conversationId);

extern const Fetch<Done(Session&)> GetMostRecentlyPlayedGames;
extern const Fetch<Done(Session&, PlaceId)> GetPlaceInfo;
extern const Fetch<Done(Session&, std::string imageToken, int width, int height)>
    GetPlaceThumbnail;  // ends with one or ""
// What the local user calls them, as far as it is not known.
Promise<Done> GetUnknownAliases(Session& session, std::vector<UserId> userIds);

}  // namespace chat::thunks
