#pragma once

#include <optional>
#include <string>
#include <vector>

#include "chat/records/OrderedMap.h"
#include "common/Ids.h"

class Json;

namespace chat {

using DiscussionId = Id<struct DiscussionKind>;
using ChannelId = Id<struct ChannelKind>;
using ChannelMessageId = Id<struct ChannelMessageKind>;
using RoleId = Id<struct RoleKind>;

// What the members of a group write to each other, in channels. Each throws JsonError for what lacks its id.

struct Discussion {
  DiscussionId id = {};
  std::string name = {};
  GroupId groupId = {};  // "" where no group has it
  static Discussion fromWeb(const Json& data);
};

struct Channel {
  ChannelId id = {};
  std::string title = {};
  bool operator==(const Channel&) const = default;
  static Channel fromWeb(const Json& data);
};

struct ChannelMessage {
  ChannelMessageId id = {};
  std::string created = {};  // as an ISO date, which sorts like the time
  std::vector<std::string> chunks = {};
  static ChannelMessage fromWeb(const Json& data);
};
using ChannelMessages = OrderedMap<ChannelMessage, &ChannelMessage::created>;  // oldest first

// What a person writes to a channel waits as in a conversation: to be finished, and to be sent. It is kept under this
// id.
inline ConversationId draftOf(const ChannelId& channelId) { return "channel-" + channelId; }

struct Role {  // of a group's members
  RoleId id = {};
  std::string name = {};
  double rank = 0;                      // the owner's is the highest
  std::optional<int> memberCount = {};  // where the service tells it
  bool operator==(const Role&) const = default;
  static Role fromWeb(const Json& data);
};

}  // namespace chat
