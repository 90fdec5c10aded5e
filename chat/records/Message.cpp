#include "chat/records/Message.h"

#include "base/Json.h"
#include "chat/records/localId.h"
#include "common/http/Reply.h"

namespace chat {
namespace {

DateTime sentIn(const Json& record) {
  if (const auto sent = DateTime::fromIsoDate(textIn(record, "sent"))) return *sent;
  throw JsonError("The message has no valid time");
}

std::optional<UniverseId> idOfGame(const Json& record) {
  const auto id = record["universeId"].id();
  return id ? std::optional<UniverseId>(*id) : std::nullopt;
}

}  // namespace

Message Message::fromWeb(const Json& data, ConversationId conversationId) {
  Message message{.id = idIn(data, "id"),
                  .conversationId = std::move(conversationId),
                  .senderTargetId = idIn(data, "senderTargetId"),
                  .senderType = data["senderType"].text().value_or(""),
                  .sent = sentIn(data),
                  .read = data["read"].boolean().value_or(false),
                  .messageType = textIn(data, "messageType")};
  if (message.messageType == MessageTypes::PlainText) message.content = data["content"].text();
  const Json& link = data["link"];
  if (message.messageType == MessageTypes::Link && link["type"].text() == "Game") {
    message.gameLink = idOfGame(link["game"]);
  }
  return message;
}

Message Message::fromSentWeb(const Json& reply, ConversationId conversationId, UserId localUserId) {
  Message message{.id = idIn(reply, "messageId"),
                  .conversationId = std::move(conversationId),
                  .senderTargetId = std::move(localUserId),
                  .senderType = "User",
                  .sent = sentIn(reply),
                  .read = true,
                  .messageType = textIn(reply, "messageType"),
                  .filteredForReceivers = reply["filteredForReceivers"].boolean().value_or(false)};
  if (message.messageType == MessageTypes::PlainText) message.content = reply["content"].text();
  if (message.messageType == MessageTypes::Link && reply["chatMessageLinkType"].text() == "Game") {
    message.gameLink = idOfGame(reply);
  }
  return message;
}

MessageId Message::newSendingId() { return "sending-message-" + newLocalId(); }

}  // namespace chat
