#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "chat/records/OrderedMap.h"
#include "common/Ids.h"
#include "common/time/DateTime.h"

class Json;

namespace chat {

using MessageId = Id<struct MessageKind>;  // the service's; of one on its way out "sending-message-" and a number

// The service's words for what a message is. Others pass through, and show a notice in place of their content.
namespace MessageTypes {
constexpr std::string_view PlainText = "PlainText", Link = "Link";
}

struct Message {
  MessageId id = {};
  ConversationId conversationId = {};
  UserId senderTargetId = {};
  std::string senderType = {};  // "User" for people
  DateTime sent = DateTime();
  bool read = false;  // by the local user
  // The one right before it. None: that has not been fetched, there is a gap.
  std::optional<MessageId> previousMessageId = {};

  std::string messageType = {};
  std::optional<std::string> content = {};  // of a text
  std::optional<UniverseId> gameLink = {};  // of a link to a game
  bool filteredForReceivers = false;        // others see the text with words blotted out

  // Of a message on its way out.
  int order = 0;
  double begun = 0;                 // it can only have arrived later; `sent` gives its place
  std::set<MessageId> others = {};  // that have arrived since then, with the same words
  bool moderated = false, failed = false;
  bool mayHaveArrived = false;  // its answer was lost

  bool operator==(const Message&) const = default;

  // Throw JsonError for records that lack what a message must have.
  static Message fromWeb(const Json& data, ConversationId conversationId);
  static Message fromSentWeb(const Json& reply, ConversationId conversationId, UserId localUserId);

  static MessageId newSendingId();
};

inline double timeOf(const Message& message) { return message.sent.GetUnixTimestamp(); }
using Messages = OrderedMap<Message, &timeOf>;                 // oldest first
using SendingMessages = OrderedMap<Message, &Message::order>;  // as they were sent

}  // namespace chat
