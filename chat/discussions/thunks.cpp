#include "chat/discussions/thunks.h"

#include <algorithm>

#include "base/Text.h"
#include "chat/discussions/actions.h"
#include "chat/discussions/slices.h"
#include "common/http/Networking.h"
#include "common/http/PlainRequest.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "packages/kelta/Store.h"

namespace chat {
namespace {

// What a log-out overtakes ends there: the next user shall not see the groups of this one.
Promise<Json> ask(std::string url, std::string method = "GET", std::optional<Json> body = {}) {
  const int session = HttpCanceller::currentSession();
  const Json reply = co_await httpRequest(std::move(url), std::move(method), std::move(body));
  if (session != HttpCanceller::currentSession()) throw Failure("The user has left");
  co_return reply;
}

Promise<Done> fetchChannels(kelta::Store& store, std::vector<DiscussionId> ids) {
  immo::Map<DiscussionId, std::vector<Channel>> channels;
  for (const Json& entry :
       (co_await ask(Url().DISCUSSIONS_URL + "v1/channels?limit=10&discussionIds=" + joined(ids, ";"))).items()) {
    if (const Json& list = entry["channels"]; !list.items().empty())
      channels = channels.set(idIn(entry, "discussionId"), recordsIn(list, &Channel::fromWeb));
  }
  store.dispatch(actions::ReceivedChannels{std::move(channels)});
  co_return Done{};
}

Promise<Done> fetchIcons(kelta::Store& store, std::vector<GroupId> ids) {
  const Json reply =
      co_await ask(Url().THUMBNAILS_URL + "v1/groups/icons?size=150x150&format=Png&groupIds=" + joined(ids, ";"));
  immo::Map<GroupId, std::string> icons;
  for (const Json& icon : reply["data"].items())
    icons = icons.set(idIn(icon, "targetId"), icon["imageUrl"].text().value_or(""));
  store.dispatch(actions::ReceivedGroupIcons{std::move(icons)});
  co_return Done{};
}

Promise<Done> fetchRoles(kelta::Store& store, GroupId groupId) {
  const Json reply = co_await ask(Url().GROUPS_URL + "v1/groups/" + groupId + "/roles");
  store.dispatch(actions::ReceivedGroupRoles{idIn(reply, "groupId"), recordsIn(reply["roles"], &Role::fromWeb)});
  co_return Done{};
}

Promise<Done> fetchDiscussions(kelta::Store& store, const Networking&) {
  const Json reply = co_await ask(Url().DISCUSSIONS_URL + "v1/discussions");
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
  store.dispatch(actions::ReceivedDiscussions{std::move(discussions)});
  if (ids.empty()) co_return Done{};
  (void)fetchIcons(store, groups);
  for (const GroupId& group : groups) (void)fetchRoles(store, group);
  co_return co_await fetchChannels(store, std::move(ids));
}

std::string messagesOf(const ChannelId& channelId) {
  return Url().DISCUSSIONS_URL + "v1/channels/" + channelId + "/messages";
}

Promise<Done> fetchMessages(kelta::Store& store, const Networking&, ChannelId channelId) {
  const Json reply = co_await ask(messagesOf(channelId));
  store.dispatch(actions::ReceivedChannelMessages{channelId, recordsIn(reply["data"], &ChannelMessage::fromWeb)});
  co_return Done{};
}

Promise<Done> fetchMembers(kelta::Store& store, const Networking&, GroupId groupId) {
  if (!store.state()[slices::GroupRoles].contains(groupId)) co_await fetchRoles(store, groupId);
  for (const Role& role : std::vector<Role>(store.state()[slices::GroupRoles].get(groupId))) {
    const Json reply = co_await ask(Url().DISCUSSIONS_URL + "v1/groups/" + groupId + "/roles/" + role.id + "/users");
    store.dispatch(actions::ReceivedRoleMembers{
        role.id, recordsIn(reply["data"], [](const Json& user) { return UserId(idIn(user, "userId")); })});
  }
  co_return Done{};
}

}  // namespace

const Fetch<Done()> thunks::FetchDiscussions{"Discussions", fetchDiscussions};
const Fetch<Done(ChannelId)> thunks::FetchChannelMessages{"ChannelMessages", fetchMessages};
const Fetch<Done(GroupId)> thunks::FetchGroupMembers{"GroupMembers", fetchMembers};

Promise<Done> thunks::PostChannelMessage(kelta::Store& store, const Networking&, ChannelId channelId,
                                         std::string message) {
  const Json posted = co_await ask(messagesOf(channelId), "POST", Json::record({{"message", message}}));
  store.dispatch(actions::ReceivedChannelMessages{channelId, {ChannelMessage::fromWeb(posted)}});
  co_return Done{};
}

Promise<Done> thunks::CreateChannel(kelta::Store& store, const Networking&, Shared<Discussion> discussion,
                                    std::string title) {
  const std::vector<Role> roles = store.state()[slices::GroupRoles].get(discussion->groupId);
  const auto guest = std::ranges::find(roles, 0, &Role::rank);
  if (guest == roles.end()) throw Failure("The group has no role for everybody");
  const Json everybody = Json::record({{"type", "GroupRoleSet"}, {"id", toNumber<std::int64_t>(guest->id)}});
  co_await ask(Url().DISCUSSIONS_URL + "v1/channels/create", "POST",
               Json::record({{"discussionId", discussion->id},
                             {"title", title},
                             {"permissions", Json::record({{"read", everybody}, {"send", everybody}})}}));
  co_return co_await fetchChannels(store, {discussion->id});
}

}  // namespace chat
