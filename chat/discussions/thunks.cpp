#include "chat/discussions/thunks.h"

#include <algorithm>
#include <map>

#include "base/Text.h"
#include "chat/discussions/actions.h"
#include "chat/discussions/slices.h"
#include "chat/sync/Unsent.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "common/http/askAnew.h"
#include "engine/Local.h"

namespace chat {
namespace {

Promise<Json> get(Session& session, std::string url) {
  const HttpResponse response = co_await session.networking.request(std::move(url));
  co_return response.responseBody;
}

Promise<Json> post(Session& session, std::string url, Json body) {
  const HttpResponse response =
      co_await session.networking.request(std::move(url), "POST", {.postBody = body.dump(), .isOnceOnly = true});
  co_return response.responseBody;
}

Promise<Done> fetchChannels(Session& session, std::vector<DiscussionId> ids) {
  immo::Map<DiscussionId, std::vector<Channel>> channels;
  const Json reply =
      co_await get(session, Url().DISCUSSIONS_URL + "v1/channels?limit=10&discussionIds=" + joined(ids, ";"));
  for (const auto& [id, list] : recordsIn(reply, [](const Json& entry) {
         return std::pair(idIn(entry, "discussionId"), recordsIn(entry["channels"], &Channel::fromWeb));
       })) {
    if (!list.empty()) channels = channels.set(id, list);
  }
  session.dispatch(actions::ReceivedChannels{std::move(channels)});
  co_return Done{};
}

Promise<Done> fetchIcons(Session& session, std::vector<GroupId> ids) {
  const Json reply = co_await get(
      session, Url().THUMBNAILS_URL + "v1/groups/icons?size=150x150&format=Png&groupIds=" + joined(ids, ";"));
  immo::Map<GroupId, std::string> icons;
  for (const auto& [id, image] : recordsIn(reply["data"], [](const Json& icon) {
         return std::pair(idIn(icon, "targetId"), icon["imageUrl"].text().value_or(""));
       })) {
    icons = icons.set(id, image);
  }
  session.dispatch(actions::ReceivedGroupIcons{std::move(icons)});
  co_return Done{};
}

Promise<Done> fetchRoles(Session& session, GroupId groupId) {
  const Json reply = co_await get(session, Url().GROUPS_URL + "v1/groups/" + groupId + "/roles");
  session.dispatch(actions::ReceivedGroupRoles{idIn(reply, "groupId"), recordsIn(reply["roles"], &Role::fromWeb)});
  co_return Done{};
}

Promise<Done> fetchDiscussions(Session& session) {
  const Json reply = co_await get(session, Url().DISCUSSIONS_URL + "v1/discussions");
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
  (void)insist(session, [&session, groups] { return fetchIcons(session, groups); });
  for (const GroupId& group : groups) (void)fetchRoles(session, group);
  co_return co_await fetchChannels(session, std::move(ids));
}

std::string messagesOf(const ChannelId& channelId) {
  return Url().DISCUSSIONS_URL + "v1/channels/" + channelId + "/messages";
}

SendingMessages sendingTo(const Session& session, const ChannelId& channelId) {
  return session.state()[slices::SendingChannelMessages].get(channelId);
}

// As it stands in the channel now: on its way, or not sent.
void keep(Session& session, const ChannelId& channelId, const Message& message) {
  session.dispatch(actions::SendingChannelMessage{channelId, message});
  rememberUnsent(session.store, draftOf(channelId), sendingTo(session, channelId));
}

void forget(Session& session, const ChannelId& channelId, const MessageId& messageId) {
  session.dispatch(actions::SentChannelMessage{channelId, messageId});
  rememberUnsent(session.store, draftOf(channelId), sendingTo(session, channelId));
}

// The last message that has left for each channel.
Promise<Done>& lastFor(const ChannelId& channelId) {
  return engine::local<std::map<ChannelId, Promise<Done>>>()[channelId];
}

// The service does not say who has written a message, and drops empty lines.
bool mayBe(const ChannelMessage& arrived, const Message& sent) {
  constexpr double CLOCKS_DIFFER = 60;
  std::string words = sent.content.value_or("");
  std::erase(words, '\n');
  const auto created = DateTime::fromIsoDate(arrived.created);
  return created && created->GetUnixTimestamp() > timeOf(sent) - CLOCKS_DIFFER && joined(arrived.chunks, "") == words;
}

Promise<Done> receive(Session& session, ChannelId channelId, std::vector<ChannelMessage> messages) {
  std::vector<ChannelMessage> unknown = messages;
  std::erase_if(unknown, [known = session.state()[slices::ChannelMessages].get(channelId)](const auto& message) {
    return known.contains(message.id);
  });
  const auto hasArrived = [&](const Shared<Message>& sent) {
    return std::ranges::any_of(unknown, [&](const ChannelMessage& message) { return mayBe(message, *sent); });
  };
  const SendingMessages sending = sendingTo(session, channelId);
  if (std::ranges::any_of(sending, [&](const auto& sent) { return !sent->failed && hasArrived(sent); }))
    (void)co_await Promise(lastFor(channelId)).outcome();  // it shall not stand there twice
  session.dispatch(actions::ReceivedChannelMessages{channelId, messages});
  for (const Shared<Message>& sent : SendingMessages(sendingTo(session, channelId))) {
    if (sent->mayHaveArrived && hasArrived(sent)) forget(session, channelId, sent->id);
  }
  co_return Done{};
}

Promise<Done> fetchMessages(Session& session, ChannelId channelId) {
  if (!session.state()[slices::SendingChannelMessages].contains(channelId)) {
    for (const Message& message : recallUnsent(session.store, {draftOf(channelId)}))
      session.dispatch(actions::SendingChannelMessage{channelId, message});
  }
  const Json reply = co_await get(session, messagesOf(channelId));
  co_return co_await receive(session, channelId, recordsIn(reply["data"], &ChannelMessage::fromWeb));
}

Promise<bool> hasArrived(Session& session, ChannelId channelId, MessageId messageId) {
  co_await thunks::FetchChannelMessages(session, channelId);
  co_return !sendingTo(session, channelId).contains(messageId);
}

// After a lost answer the channel tells. Those behind the message do not wait for that.
Promise<Done> learnOutcome(Session& session, ChannelId channelId, Message message) {
  message.mayHaveArrived = true;
  keep(session, channelId, message);
  const auto ask = [&session, channelId, id = message.id] { return hasArrived(session, channelId, id); };
  if (co_await hasComeTrue(session, ask)) co_return Done{};
  message.failed = true;
  keep(session, channelId, message);
  co_return Done{};
}

Promise<Done> deliver(Session& session, ChannelId channelId, Message message, Promise<Done> before) {
  (void)co_await before.outcome();
  try {
    const Json posted = co_await post(session, messagesOf(channelId), Json::record({{"message", message.content}}));
    session.dispatch(actions::ReceivedChannelMessages{channelId, {ChannelMessage::fromWeb(posted)}});
    forget(session, channelId, message.id);
  } catch (const Failure& failure) {
    if (mayHaveBeenDone(failure)) {
      (void)learnOutcome(session, channelId, message);
    } else {
      message.failed = true;
      keep(session, channelId, message);
    }
  }
  co_return Done{};
}

void send(Session& session, const ChannelId& channelId, const Message& message) {
  keep(session, channelId, message);
  Promise<Done>& last = lastFor(channelId);
  last = deliver(session, channelId, message, last);
}

Promise<Done> fetchRoleMembers(Session& session, GroupId groupId, RoleId roleId) {
  const Json reply =
      co_await get(session, Url().DISCUSSIONS_URL + "v1/groups/" + groupId + "/roles/" + roleId + "/users");
  session.dispatch(actions::ReceivedRoleMembers{
      roleId, recordsIn(reply["data"], [](const Json& user) { return UserId(idIn(user, "userId")); })});
  co_return Done{};
}

Promise<Done> fetchMembers(Session& session, GroupId groupId) {
  if (!session.state()[slices::GroupRoles].contains(groupId)) co_await fetchRoles(session, groupId);
  std::vector<Promise<Done>> fetches;
  for (const Role& role : std::vector<Role>(session.state()[slices::GroupRoles].get(groupId)))
    fetches.push_back(fetchRoleMembers(session, groupId, role.id));
  co_await Promise<Done>::all(std::move(fetches));
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchDiscussions{"Discussions", fetchDiscussions};
const Fetch<Done(Session&, ChannelId)> thunks::FetchChannelMessages{"ChannelMessages", fetchMessages};
const Fetch<Done(Session&, GroupId)> thunks::FetchGroupMembers{"GroupMembers", fetchMembers};

Promise<std::vector<Role>> thunks::GetRolesByGroupId(Session& session, GroupId groupId) {
  const Json reply = co_await get(session, Url().DISCUSSIONS_URL + "v1/groups/" + groupId + "/roles");
  co_return recordsIn(reply["data"], &Role::fromWeb);
}

Promise<Done> thunks::CreateDiscussion(Session& session, GroupId groupId) {
  co_await post(session, Url().DISCUSSIONS_URL + "v1/discussions/create",
                Json::record({{"type", "Group"}, {"targetId", toNumber<std::int64_t>(groupId)}}));
  co_return co_await FetchDiscussions(session);
}

void thunks::PostChannelMessage(Session& session, const ChannelId& channelId, const std::string& message) {
  const Shared<Message> last = sendingTo(session, channelId).last();
  send(session, channelId,
       {.id = Message::newSendingId(),
        .conversationId = draftOf(channelId),
        .sent = DateTime::now(),
        .messageType = std::string(MessageTypes::PlainText),
        .content = message,
        .order = last ? last->order + 1 : 1});
}

void thunks::PostChannelMessageAgain(Session& session, const ChannelId& channelId, const MessageId& messageId) {
  const Shared<Message> unsent = sendingTo(session, channelId).get(messageId);
  if (!unsent || !unsent->failed) return;
  Message message = *unsent;
  message.failed = message.mayHaveArrived = false;
  send(session, channelId, message);
}

Promise<Done> thunks::CreateChannel(Session& session, Shared<Discussion> discussion, std::string title) {
  const std::vector<Role> roles = session.state()[slices::GroupRoles].get(discussion->groupId);
  const auto guest = std::ranges::find(roles, 0, &Role::rank);
  if (guest == roles.end()) throw Failure("The group has no role for everybody");
  const Json everybody = Json::record({{"type", "GroupRoleSet"}, {"id", toNumber<std::int64_t>(guest->id)}});
  co_await post(session, Url().DISCUSSIONS_URL + "v1/channels/create",
                Json::record({{"discussionId", discussion->id},
                              {"title", title},
                              {"permissions", Json::record({{"read", everybody}, {"send", everybody}})}}));
  co_return co_await fetchChannels(session, {discussion->id});
}

}  // namespace chat
