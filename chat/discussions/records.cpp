#include "chat/discussions/records.h"

#include "common/http/Reply.h"

namespace chat {

Discussion Discussion::fromWeb(const Json& data) {
  const bool isOfGroup = data["type"].text() == "Group";
  return {.id = idIn(data, "id"),
          .name = data["name"].text().value_or(""),
          .groupId = isOfGroup ? GroupId(idIn(data, "targetId")) : GroupId()};
}

Channel Channel::fromWeb(const Json& data) {
  return {.id = idIn(data, "id"), .title = data["title"].text().value_or("")};
}

ChannelMessage ChannelMessage::fromWeb(const Json& data) {
  const auto created = data["created"].text();
  if (!created) throw JsonError("The message has no time");
  return {
      .id = idIn(data, "id"), .created = *created, .chunks = recordsIn(data["messageChunks"], [](const Json& chunk) {
                                                     return chunk["message"].text().value_or("");
                                                   })};
}

Role Role::fromWeb(const Json& data) {
  const auto rank = data["rank"].number();
  if (!rank) throw JsonError("The role has no rank");
  Role role{.id = idIn(data, "id"), .name = data["name"].text().value_or(""), .rank = *rank};
  if (const auto count = data["memberCount"].integer()) role.memberCount = static_cast<int>(*count);
  return role;
}

}  // namespace chat
