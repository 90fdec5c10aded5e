#include "chat/discussions/slices.h"

#include <algorithm>

#include "base/Sorted.h"
#include "chat/discussions/actions.h"
#include "packages/kelta/handlers.h"

using kelta::put, kelta::putEntries, kelta::putEntry;

namespace chat {
namespace {

using MessagesByChannel = immo::Map<ChannelId, ChannelMessages>;

MessagesByChannel addMessages(const MessagesByChannel& all, const actions::ReceivedChannelMessages& action) {
  ChannelMessages messages = all.get(action.channelId);
  for (const ChannelMessage& message : action.messages) messages = messages.set(share(message));
  return all.set(action.channelId, std::move(messages));
}

using SendingByChannel = immo::Map<ChannelId, SendingMessages>;

SendingByChannel putSending(const SendingByChannel& all, const actions::SendingChannelMessage& action) {
  return all.set(action.channelId, all.get(action.channelId).set(share(action.message)));
}

SendingByChannel dropSent(const SendingByChannel& all, const actions::SentChannelMessage& action) {
  return all.set(action.channelId, all.get(action.channelId).erase(action.messageId));
}

using RolesByGroup = immo::Map<GroupId, std::vector<Role>>;

RolesByGroup putRoles(const RolesByGroup& all, const actions::ReceivedGroupRoles& action) {
  return all.set(action.groupId, sorted(action.roles, [](const Role& a, const Role& b) { return a.rank > b.rank; }));
}

}  // namespace

std::optional<ChannelPlace> findChannel(const kelta::State& state, const ChannelId& channelId) {
  for (const Shared<Discussion>& discussion : state[slices::Discussions]) {
    for (const Channel& channel : state[slices::Channels].get(discussion->id)) {
      if (channel.id == channelId) return ChannelPlace{discussion, channel};
    }
  }
  return {};
}

}  // namespace chat

using namespace chat;

const kelta::Slice<std::vector<Shared<Discussion>>> chat::slices::Discussions{
    "Discussions", {}, put(&actions::ReceivedDiscussions::discussions)};
const kelta::Slice<immo::Map<DiscussionId, std::vector<Channel>>> chat::slices::Channels{
    "Channels", {}, putEntries(&actions::ReceivedChannels::channels)};
const kelta::Slice<MessagesByChannel> chat::slices::ChannelMessages{"ChannelMessages", {}, addMessages};
const kelta::Slice<SendingByChannel> chat::slices::SendingChannelMessages{
    "SendingChannelMessages", {}, putSending, dropSent};
const kelta::Slice<immo::Map<GroupId, std::string>> chat::slices::GroupIcons{
    "GroupIcons", {}, putEntries(&actions::ReceivedGroupIcons::icons)};
const kelta::Slice<RolesByGroup> chat::slices::GroupRoles{"GroupRoles", {}, putRoles};
const kelta::Slice<immo::Map<RoleId, std::vector<UserId>>> chat::slices::RoleMembers{
    "RoleMembers", {}, putEntry(&actions::ReceivedRoleMembers::roleId, &actions::ReceivedRoleMembers::members)};
