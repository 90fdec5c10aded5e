#pragma once

#include <optional>
#include <string>
#include <vector>

#include "chat/discussions/records.h"
#include "chat/records/Message.h"
#include "common/SharedNames.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

SHARED_NAMES(chat)

namespace chat {

// What is known of the discussions of the local user's groups. Filled as their screens are seen.
namespace slices {
extern const kelta::Slice<std::vector<Shared<Discussion>>> Discussions;  // as the service lists them
extern const kelta::Slice<immo::Map<DiscussionId, std::vector<Channel>>> Channels;
extern const kelta::Slice<immo::Map<ChannelId, chat::ChannelMessages>> ChannelMessages;
extern const kelta::Slice<immo::Map<ChannelId, SendingMessages>> SendingChannelMessages;  // or refused
extern const kelta::Slice<immo::Map<GroupId, std::string>> GroupIcons;
extern const kelta::Slice<immo::Map<GroupId, std::vector<Role>>> GroupRoles;  // the highest first
extern const kelta::Slice<immo::Map<RoleId, std::vector<UserId>>> RoleMembers;
}  // namespace slices

struct ChannelPlace {
  Shared<Discussion> discussion;
  Channel channel;
  bool operator==(const ChannelPlace&) const = default;
};
std::optional<ChannelPlace> findChannel(const kelta::State& state, const ChannelId& channelId);

}  // namespace chat
