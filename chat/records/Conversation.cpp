#include "chat/records/Conversation.h"

#include <algorithm>

#include "base/Json.h"
#include "common/http/Reply.h"
#include "common/users/User.h"

namespace chat {

Conversation Conversation::fromWeb(const Json& data) {
  const Json& universe = data["conversationUniverse"];
  const auto lastUpdated = DateTime::fromIsoDate(data["lastUpdated"].text().value_or(""));
  return {.id = idIn(data, "id"),
          .title = data["title"].text(),
          .titleForViewer = data["conversationTitle"]["titleForViewer"].text(),
          .isDefaultTitle = data["conversationTitle"]["isDefaultTitle"].boolean().value_or(false),
          .initiator = data["initiator"]["targetId"].id().value_or(""),
          .conversationType = data["conversationType"].text().value_or(""),
          .participants = recordsIn(data["participants"].isList() ? data["participants"] : Json(Json::List()),
                                    [](const Json& user) { return UserId(idIn(user, "targetId")); }),
          .hasUnreadMessages = data["hasUnreadMessages"].boolean().value_or(false),
          .serverState = ServerState::CREATED,
          .pinnedGame = {universe["universeId"].id().value_or(""), universe["rootPlaceId"].id().value_or("")},
          .lastUpdated = lastUpdated.value_or(DateTime())};
}

Conversation Conversation::fromUser(const User& user, const UserId& localUserId) {
  return {.id = IdForFakeOneOnOne({localUserId, user.id}),
          .title = user.name,
          .conversationType = std::string(ONE_TO_ONE_CONVERSATION),
          .participants = {localUserId, user.id}};
}

ConversationId IdForFakeOneOnOne(std::vector<UserId> participants) {
  std::sort(participants.begin(), participants.end());
  std::string id(Conversation::ONE_TO_ONE_CONVERSATION);
  for (const UserId& user : participants) id += "-" + user;
  return id;
}

ConversationId lastingIdOf(const Conversation& conversation) {
  return conversation.isOneToOne() ? IdForFakeOneOnOne(conversation.participants) : conversation.id;
}

}  // namespace chat
