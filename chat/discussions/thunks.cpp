#include "chat/discussions/thunks.h"

#include <algorithm>

#include "base/Text.h"
#include "chat/discussions/actions.h"
#include "chat/discussions/slices.h"
#include "common/http/PlainRequest.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "packages/kelta/Store.h"

namespace chat {
namespace {

Promise<Json> get(std::string url) { return httpRequest(std::move(url), "GET"); }

Promise<Done> fetchChannels(Session& session, std::vector<DiscussionId> ids) {
  immo::Map<DiscussionId, std::vector<Channel>> channels;
  for (const Json& entry :
       (co_await get(Url().DISCUSSIONS_URL + "v1/channels?limit=10&discussionIds=" + joined(ids, ";"))).items()) {
    if (const Json& list = entry["channels"]; !list.items().empty())
      channels = channels.set(idIn(entry, "discussionId"), recordsIn(list, &Channel::fromWeb));
  }
  session.dispatch(actions::ReceivedChannels{std::move(channels)});
  co_return Done{};
}

Promise<Done> fetchIcons(Session& session, std::vector<GroupId> ids) {
  const Json reply =
      co_await get(Url().THUMBNAILS_URL + "v1/groups/icons?size=150x150&format=Png&groupIds=" + joined(ids, ";"));
  immo::Map<GroupId, std::string> icons;
  for (const Json& icon : reply["data"].items())
    icons = icons.set(idIn(icon, "targetId"), icon["imageUrl"].text().value_or(""));
  session.dispatch(actions::ReceivedGroupIcons{std::move(icons)});
  co_return Done{};
}

Promise<Done> fetchRoles(Session& session, GroupId groupId) {
  const Json reply = co_await get(Url().GROUPS_URL + "v1/groups/" + groupId + "/roles");
  session.dispatch(actions::ReceivedGroupRoles{idIn(reply, "groupId"), recordsIn(reply["roles"], &Role::fromWeb)});
  co_return Done{};
}

Promise<Done> fetchDiscussions(Session& session) {
  const Json reply = co_await get(Url().DISCUSSIONS_URL + "v1/discussions");
  std::vector<Shared<Discussion>> discussions;
  std::vector<DiscussionId> ids;
  std::vector<GroupId> groups;
  for (Discussion& discussion : recordsIn(reply["data"], &Discussion::fromWeb)) {
    if (!discussion.groupId.empty()) {
      ids.push_back(discussion.id);
      groups.push_back(discussion.groupId);
    }
    discussions.push_back(share(std::move(discussion)));
  }
  session.dispatch(actions::ReceivedDiscussions{std::move(discussions)});
  if (ids.empty()) co_return Done{};
  (void)fetchIcons(session, groups);
  for (const GroupId& group : groups) (void)fetchRoles(session, group);
  co_return co_await fetchChannels(session, std::move(ids));
}

std::string messagesOf(const ChannelId& channelId) {
  return Url().DISCUSSIONS_URL + "v1/channels/" + channelId + "/messages";
}

Promise<Done> fetchMessages(Session& session, ChannelId channelId) {
  const Json reply = co_await get(messagesOf(channelId));
  session.dispatch(actions::ReceivedChannelMessages{channelId, recordsIn(reply["data"], &ChannelMessage::fromWeb)});
  co_return Done{};
}

Promise<Done> fetchMembers(Session& session, GroupId groupId) {
  if (!session.state()[slices::GroupRoles].contains(groupId)) co_await fetchRoles(session, groupId);
  for (const Role& role : std::vector<Role>(session.state()[slices::GroupRoles].get(groupId))) {
    const Json reply = co_await get(Url().DISCUSSIONS_URL + "v1/groups/" + groupId + "/roles/" + role.id + "/users");
    session.dispatch(actions::ReceivedRoleMembers{
        role.id, recordsIn(reply["data"], [](const Json& user) { return UserId(idIn(user, "userId")); })});
  }
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchDiscussions{"Discussions", fetchDiscussions};
const Fetch<Done(Session&, ChannelId)> thunks::FetchChannelMessages{"ChannelMessages", fetchMessages};
const Fetch<Done(Session&, GroupId)> thunks::FetchGroupMembers{"GroupMembers", fetchMembers};

Promise<Done> thunks::PostChannelMessage(Session& session, ChannelId channelId, std::string message) {
  const Json posted = co_await httpRequest(messagesOf(channelId), "POST", Json::record({{"message", message}}));
  session.dispatch(actions::ReceivedChannelMessages{channelId, {ChannelMessage::fromWeb(posted)}});
  co_return Done{};
}

Promise<Done> thunks::CreateChannel(Session& session, Shared<Discussion> discussion, std::string title) {
  const std::vector<Role> roles = session.state()[slices::GroupRoles].get(discussion->groupId);
  const auto guest = std::ranges::find(roles, 0, &Role::rank);
  if (guest == roles.end()) throw Failure("The group has no role for everybody");
  const Json everybody = Json::record({{"type", "GroupRoleSet"}, {"id", toNumber<std::int64_t>(guest->id)}});
  co_await httpRequest(Url().DISCUSSIONS_URL + "v1/channels/create", "POST",
                       Json::record({{"discussionId", discussion->id},
                                     {"title", title},
                                     {"permissions", Json::record({{"read", everybody}, {"send", everybody}})}}));
  co_return co_await fetchChannels(session, {discussion->id});
}

}  // namespace chat
