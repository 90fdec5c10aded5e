#pragma once

#include <optional>
#include <vector>

#include "base/Enumeration.h"
#include "base/Shared.h"
#include "common/Ids.h"

namespace chat {

// What the chat can show. No chat code opens a screen: it dispatches SetRoute, PopRoute or RemoveRoute, and the screens
// follow the store.
ENUMERATION(Intent, ConversationHub, Conversation, GroupDetail, NewChatGroup, CreateChat, EditChatGroup, BrowseGames,
            GameShare, GenericDialog);
ENUMERATION(GenericDialogType, EditChatGroupNameDialog, LeaveGroupDialog, ParticipantDialog, RemoveUserDialog);

struct RouteParameters {  // each screen reads what it needs
  ConversationId conversationId = {};
  PlaceId placeId = {};                          // of the game to share
  std::optional<GenericDialogType> dialog = {};  // with the conversation, and for two of them a member
  UserId userId = {};
  bool operator==(const RouteParameters&) const = default;
};

struct Route {
  Intent intent = Intent::ConversationHub;
  RouteParameters parameters = {};
  bool operator==(const Route&) const = default;
};

struct Location {
  std::vector<Shared<Route>> history = {};  // from the first to the one shown
  const Route* current() const { return history.empty() ? nullptr : history.back().get(); }
  bool operator==(const Location&) const = default;
};

}  // namespace chat
