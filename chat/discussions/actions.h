#pragma once

#include <string_view>
#include <vector>

#include "chat/discussions/records.h"
#include "chat/records/Message.h"
#include "common/SharedNames.h"
#include "packages/immo/Map.h"

SHARED_NAMES(chat)

namespace chat::actions {

struct ReceivedDiscussions {  // all that there are
  static constexpr std::string_view type = "ReceivedDiscussions";
  std::vector<Shared<Discussion>> discussions;
};
struct ReceivedChannels {
  static constexpr std::string_view type = "ReceivedChannels";
  immo::Map<DiscussionId, std::vector<Channel>> channels;
};
struct ReceivedChannelMessages {
  static constexpr std::string_view type = "ReceivedChannelMessages";
  ChannelId channelId;
  std::vector<ChannelMessage> messages;
};
struct SendingChannelMessage {  // or it has failed
  static constexpr std::string_view type = "SendingChannelMessage";
  ChannelId channelId;
  Message message;
};
struct SentChannelMessage {  // what the service made of it comes with ReceivedChannelMessages
  static constexpr std::string_view type = "SentChannelMessage";
  ChannelId channelId;
  MessageId messageId;
};
struct ReceivedGroupIcons {
  static constexpr std::string_view type = "ReceivedGroupIcons";
  immo::Map<GroupId, std::string> icons;  // their addresses
};
struct ReceivedGroupRoles {
  static constexpr std::string_view type = "ReceivedGroupRoles";
  GroupId groupId;
  std::vector<Role> roles;
};
struct ReceivedRoleMembers {
  static constexpr std::string_view type = "ReceivedRoleMembers";
  RoleId roleId;
  std::vector<UserId> members;
};

}  // namespace chat::actions
