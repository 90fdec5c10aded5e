#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enumeration.h"
#include "chat/records/Message.h"
#include "common/Ids.h"
#include "common/time/DateTime.h"

class Json;
struct User;

namespace chat {

ENUMERATION(ServerState, NONE, CREATING, CREATED);  // NONE: only this device knows the conversation

struct PinnedGame {  // both empty: none is pinned
  UniverseId universeId = {};
  PlaceId rootPlaceId = {};
  bool operator==(const PinnedGame&) const = default;
};

struct Conversation {
  // The service's words. Others pass through.
  static constexpr std::string_view ONE_TO_ONE_CONVERSATION = "OneToOneConversation",
                                    MULTI_USER_CONVERSATION = "MultiUserConversation";

  ConversationId id = {};
  std::optional<std::string> title = {}, titleForViewer = {};
  bool isDefaultTitle = true;  // it has none of its own
  UserId initiator = {};       // who made it and owns the group
  std::string conversationType = std::string(MULTI_USER_CONVERSATION);
  std::vector<UserId> participants = {};  // with the local user
  bool hasUnreadMessages = false;
  std::set<UserId> usersTyping = {};
  bool isUserLeaving = false;         // somebody is being taken out of it, maybe the local user
  bool fetchedOldestMessage = false;  // nothing is older than what is here
  ServerState serverState = ServerState::NONE;
  PinnedGame pinnedGame = {};
  DateTime lastUpdated = DateTime();  // as it is while nobody has written anything

  Messages messages = {};
  SendingMessages sendingMessages = {};  // on their way out, or refused

  bool isOneToOne() const { return conversationType == ONE_TO_ONE_CONVERSATION; }
  bool operator==(const Conversation&) const = default;

  static Conversation fromWeb(const Json& data);  // throws JsonError for one without an id
  // Stands for the conversation with a friend until there is one.
  static Conversation fromUser(const User& user, const UserId& localUserId);
};

// There is one conversation between two people, and this is its id before the service has given it one.
ConversationId IdForFakeOneOnOne(std::vector<UserId> participants);
// The same before and after that.
ConversationId lastingIdOf(const Conversation& conversation);

}  // namespace chat
