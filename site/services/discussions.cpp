#include "base/Text.h"
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/readRecords.h"
#include "site/timeText.h"

// Groups with their roles, and what their members write in the channels of a discussion.
namespace site {

namespace {

struct Group {
  GroupId id;
  std::string name;
  bool hasDiscussion = false;

  std::string discussionId() const { return "7" + id; }
};

struct Role {
  std::string id;
  GroupId groupId;
  std::string name;
  int rank = 0;
  std::vector<UserId> people;
};

struct Post {
  std::string id, channelId;
  double sent = 0;  // in seconds since the program's start
  std::string text;
};

struct Channel {
  std::string id;
  GroupId groupId;
  std::string title;
};

struct Discussions {
  std::vector<Group> groups;
  std::vector<Role> roles;
  std::vector<Channel> channels;
  std::vector<Post> posts;
};

void readAge(Post& post, std::string_view minutesAgo) {
  readField(minutesAgo, post.sent);
  post.sent *= -60;
}

Discussions readDiscussions() {
  Discussions all = {
      .groups = readRecords<Group>("studios", {{"id", &Group::id}, {"name", &Group::name}}),
      .roles = readRecords<Role>("roles", {{"id", &Role::id},
                                           {"group", &Role::groupId},
                                           {"name", &Role::name},
                                           {"rank", &Role::rank},
                                           {"people", &Role::people}}),
      .channels = readRecords<Channel>(
          "channels", {{"id", &Channel::id}, {"group", &Channel::groupId}, {"title", &Channel::title}}),
      .posts = readRecords<Post>(
          "posts", {{"id", &Post::id}, {"channel", &Post::channelId}, {"minutesAgo", readAge}, {"text", &Post::text}})};
  for (Group& group : all.groups) {
    group.hasDiscussion = std::any_of(all.channels.begin(), all.channels.end(),
                                      [&](const Channel& channel) { return channel.groupId == group.id; });
  }
  return all;
}

Json toJson(const Group& group) {
  return Json::record({{"id", asNumber(group.discussionId())},
                       {"name", group.name},
                       {"type", "Group"},
                       {"targetId", asNumber(group.id)}});
}

Json toJson(const Role& role) {
  return Json::record({{"id", asNumber(role.id)},
                       {"name", role.name},
                       {"rank", role.rank},
                       {"memberCount", static_cast<int>(role.people.size())}});
}

Json toJson(const Channel& channel) { return Json::record({{"id", channel.id}, {"title", channel.title}}); }

Json toJson(const Post& post) {
  Json::List chunks;
  for (const std::string_view line : split(post.text, "\n")) {
    chunks.push_back(Json::record({{"type", "PlainText"}, {"message", line}}));
  }
  return Json::record({{"id", post.id}, {"created", timeText(post.sent)}, {"messageChunks", std::move(chunks)}});
}

template <class Record>
Json::List listOf(const std::vector<Record>& records, const std::function<bool(const Record&)>& isWanted) {
  Json::List list;
  for (const Record& record : records) {
    if (isWanted(record)) list.push_back(toJson(record));
  }
  return list;
}

template <class Record>
Record& find(std::vector<Record>& records, const std::function<bool(const Record&)>& isWanted) {
  const auto found = std::find_if(records.begin(), records.end(), isWanted);
  if (found == records.end()) throw Refusal(404, "NotFound");
  return *found;
}

const Service DISCUSSIONS = [](Site& site) {
  World& world = site.world;
  const auto all = std::make_shared<Discussions>(readDiscussions());

  const auto isMember = [&world, all](const GroupId& groupId) {
    const UserId& user = world.user().id;
    return std::any_of(all->roles.begin(), all->roles.end(), [&](const Role& role) {
      return role.groupId == groupId && std::find(role.people.begin(), role.people.end(), user) != role.people.end();
    });
  };
  const auto ownGroup = [isMember, all](const std::function<bool(const Group&)>& isWanted) -> Group& {
    Group& group = find<Group>(all->groups, isWanted);
    if (!isMember(group.id)) throw Refusal(403, "NotInGroup");
    return group;
  };
  const auto ownChannel = [ownGroup, all](const std::string& id) -> const Channel& {
    const Channel& channel = find<Channel>(all->channels, [&](const Channel& channel) { return channel.id == id; });
    ownGroup([&](const Group& group) { return group.id == channel.groupId; });
    return channel;
  };

  site.on("GET", "discussions", "v1/discussions", [isMember, all](const Call&) -> Reply {
    return dataOf(
        listOf<Group>(all->groups, [&](const Group& group) { return group.hasDiscussion && isMember(group.id); }));
  });
  site.on("POST", "discussions", "v1/discussions/create", [ownGroup](const Call& call) -> Reply {
    const Json id = call.json()["targetId"];
    Group& group = ownGroup([&](const Group& group) { return group.id == id.id(); });
    group.hasDiscussion = true;
    return toJson(group);
  });

  site.on("GET", "discussions", "v1/channels", [ownGroup, all](const Call& call) -> Reply {
    Json::List list;
    const std::string ids = call["discussionIds"];
    for (const std::string_view id : split(ids, ";")) {
      const GroupId groupId = ownGroup([&](const Group& group) { return group.discussionId() == id; }).id;
      Json::List channels =
          listOf<Channel>(all->channels, [&](const Channel& channel) { return channel.groupId == groupId; });
      channels.resize(std::min<std::size_t>(channels.size(), static_cast<std::size_t>(call.number("limit", 10))));
      list.push_back(Json::record({{"discussionId", asNumber(std::string(id))}, {"channels", std::move(channels)}}));
    }
    return Json(std::move(list));
  });
  site.on("POST", "discussions", "v1/channels/create", [&world, ownGroup, all](const Call& call) -> Reply {
    const Json body = call.json();
    const Group& group =
        ownGroup([&](const Group& group) { return group.discussionId() == body["discussionId"].id(); });
    const std::string title = body["title"].text().value_or("");
    if (title.empty() || isModerated(title)) return Reply::error(400, "BadTitle");
    return toJson(all->channels.emplace_back(Channel{world.nextId(), group.id, title}));
  });

  site.on("GET", "discussions", "v1/channels/{channelId}/messages", [ownChannel, all](const Call& call) -> Reply {
    const std::string id = ownChannel(call["channelId"]).id;
    return dataOf(listOf<Post>(all->posts, [&](const Post& post) { return post.channelId == id; }));
  });
  site.on("POST", "discussions", "v1/channels/{channelId}/messages",
          [&world, ownChannel, all](const Call& call) -> Reply {
            const std::string text = call.json()["message"].text().value_or("");
            if (text.empty() || isModerated(text)) return Reply::error(400, "BadMessage");
            const std::string channelId = ownChannel(call["channelId"]).id;
            return toJson(all->posts.emplace_back(Post{world.nextId(), channelId, engine::now(), text}));
          });

  const auto rolesOf = [all](const Call& call) {
    return listOf<Role>(all->roles, [id = call["groupId"]](const Role& role) { return role.groupId == GroupId(id); });
  };
  site.on("GET", "groups", "v1/groups/{groupId}/roles", [rolesOf](const Call& call) -> Reply {
    return Json::record({{"groupId", asNumber(call["groupId"])}, {"roles", rolesOf(call)}});
  });
  site.on("GET", "discussions", "v1/groups/{groupId}/roles",
          [rolesOf](const Call& call) -> Reply { return dataOf(rolesOf(call)); });
  site.on("GET", "discussions", "v1/groups/{groupId}/roles/{roleId}/users", [all](const Call& call) -> Reply {
    const Role& role = find<Role>(all->roles, [&](const Role& role) {
      return role.id == call["roleId"] && role.groupId == GroupId(call["groupId"]);
    });
    Json::List people;
    for (const UserId& id : role.people) people.push_back(Json::record({{"userId", asNumber(id)}}));
    return dataOf(std::move(people));
  });
};

}  // namespace

}  // namespace site
