#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Shared.h"
#include "chat/records/Conversation.h"
#include "chat/records/Notices.h"
#include "chat/records/Route.h"
#include "common/SharedNames.h"

SHARED_NAMES(chat)

namespace chat::actions {

// Where the chat is.
struct SetRoute {
  static constexpr std::string_view type = "SetRoute";
  std::optional<Intent> intent;  // none: only back to `popToIntent`
  RouteParameters parameters = {};
  std::optional<Intent> popToIntent = {};  // what lies over its newest route goes first
};
struct PopRoute {  // never the last one
  static constexpr std::string_view type = "PopRoute";
};
struct RemoveRoute {  // the newest with this intent, wherever it lies
  static constexpr std::string_view type = "RemoveRoute";
  Intent intent = Intent::ConversationHub;
};
struct SetOpeningConversation {
  static constexpr std::string_view type = "SetOpeningConversation";
  bool isOpening = false;
};
struct ToggleChatPaused {
  static constexpr std::string_view type = "ToggleChatPaused";
  bool isPaused = false;
};

// The conversations.
struct ReceivedConversation {  // one that is known stays as it is
  static constexpr std::string_view type = "ReceivedConversation";
  Conversation conversation;
};
struct RemovedConversation {
  static constexpr std::string_view type = "RemovedConversation";
  ConversationId conversationId;
};
struct RenamedGroupConversation {  // what is not given stays
  static constexpr std::string_view type = "RenamedGroupConversation";
  ConversationId conversationId;
  std::optional<std::string> title = {};
  std::optional<bool> isDefaultTitle = {};
  std::optional<DateTime> lastUpdated = {};
};
struct ChangedParticipants {
  static constexpr std::string_view type = "ChangedParticipants";
  ConversationId conversationId;
  std::vector<UserId> participants;
  std::optional<std::string> title = {};
  std::optional<DateTime> lastUpdated = {};
};
struct SetUserTyping {
  static constexpr std::string_view type = "SetUserTyping";
  ConversationId conversationId;
  UserId userId;
  bool isUserTyping = false;
};
struct SetUserLeavingConversation {
  static constexpr std::string_view type = "SetUserLeavingConversation";
  ConversationId conversationId;
  bool isLeaving = false;
};
struct SetPinnedGameForConversation {
  static constexpr std::string_view type = "SetPinnedGameForConversation";
  ConversationId conversationId;
  PinnedGame pinnedGame;
};
struct ReceivedOldestConversation {  // the list of conversations is complete
  static constexpr std::string_view type = "ReceivedOldestConversation";
};
struct SetUnreadConversationCount {
  static constexpr std::string_view type = "SetUnreadConversationCount";
  int count = 0;
};
struct IncrementUnreadConversationCount {
  static constexpr std::string_view type = "IncrementUnreadConversationCount";
};
struct DecrementUnreadConversationCount {
  static constexpr std::string_view type = "DecrementUnreadConversationCount";
};

// Their messages.
struct ReceivedMessages {
  static constexpr std::string_view type = "ReceivedMessages";
  ConversationId conversationId;
  std::vector<Message> messages;
  bool shouldMarkConversationUnread = false;
  MessageId exclusiveStartMessageId = {};  // the one before which a page of older ones was fetched
};
struct FetchedOldestMessage {
  static constexpr std::string_view type = "FetchedOldestMessage";
  ConversationId conversationId;
};
struct ReadConversation {
  static constexpr std::string_view type = "ReadConversation";
  ConversationId conversationId;
};
struct SendingMessage {
  static constexpr std::string_view type = "SendingMessage";
  Message message;
};
struct SentMessage {  // what the service made of it comes with ReceivedMessages
  static constexpr std::string_view type = "SentMessage";
  ConversationId conversationId;
  MessageId messageId;
};
struct MessageFailedToSend {
  static constexpr std::string_view type = "MessageFailedToSend";
  ConversationId conversationId;
  MessageId messageId;
};
struct MessageMayHaveArrived {  // nobody has answered
  static constexpr std::string_view type = "MessageMayHaveArrived";
  ConversationId conversationId;
  MessageId messageId;
};
struct MessageModerated {
  static constexpr std::string_view type = "MessageModerated";
  ConversationId conversationId;
  MessageId messageId;
};

// What lies beside them.
struct ShowAlert {
  static constexpr std::string_view type = "ShowAlert";
  Alert alert;
};
struct DeleteAlert {
  static constexpr std::string_view type = "DeleteAlert";
  std::string id;
};
struct ShowToast {  // in place of the one that is shown
  static constexpr std::string_view type = "ShowToast";
  ToastModel toast;
};
struct ToastComplete {
  static constexpr std::string_view type = "ToastComplete";
};
struct SetAppLoaded {
  static constexpr std::string_view type = "SetAppLoaded";
  bool isLoaded = false;
};
struct ReceivedChatSettings {  // what is not given stays
  static constexpr std::string_view type = "ReceivedChatSettings";
  std::optional<bool> chatEnabled = {}, isActiveChatUser = {};
};
struct ReceivedPlaceThumbnail {
  static constexpr std::string_view type = "ReceivedPlaceThumbnail";
  std::string imageToken;
  std::string image;  // its address, "" for none
};
struct ReceivedAliases {  // "" forgets one
  static constexpr std::string_view type = "ReceivedAliases";
  std::vector<std::pair<UserId, std::string>> aliases;
};
struct FailedToFetchAliases {
  static constexpr std::string_view type = "FailedToFetchAliases";
  std::vector<UserId> userIds;
};

}  // namespace chat::actions
