#include "base/Text.h"
#include "common/text/Text.h"
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/timeText.h"

namespace site {

namespace {

std::string titleFor(const Person& viewer, const Conversation& talk, const World& world) {
  if (!talk.title.empty()) return talk.title;
  std::vector<std::string> names;
  for (const UserId& id : talk.people) {
    if (id != viewer.id) names.push_back(world.people.at(id).name);
  }
  return joined(names, ", ");
}

Json toJson(const Conversation& talk, World& world) {
  const std::string title = titleFor(world.user(), talk, world);
  Json::List participants;
  for (const UserId& id : talk.people) {
    participants.push_back(
        Json::record({{"type", "User"}, {"targetId", asNumber(id)}, {"name", world.people.at(id).name}}));
  }
  Json json = Json::record(
      {{"id", asNumber(talk.id)},
       {"title", title},
       {"conversationTitle", Json::record({{"titleForViewer", title}, {"isDefaultTitle", talk.title.empty()}})},
       {"initiator", Json::record({{"type", "User"}, {"targetId", asNumber(talk.people.front())}})},
       {"hasUnreadMessages", talk.unreadBy(world.user().id) > 0},
       {"conversationType", talk.isGroup ? "MultiUserConversation" : "OneToOneConversation"},
       {"participants", std::move(participants)},
       {"lastUpdated", timeText(talk.lastUpdated())}});
  if (!talk.pinnedGame.empty()) {
    const Game& game = world.game(talk.pinnedGame);
    json.set("conversationUniverse",
             Json::record({{"universeId", asNumber(game.id)}, {"rootPlaceId", asNumber(game.placeId)}}));
  }
  return json;
}

std::vector<const Conversation*> ownTalks(World& world) {  // the latest first
  const UserId& user = world.user().id;
  std::vector<const Conversation*> talks;
  for (const auto& [id, talk] : world.conversations) {
    if (talk.holds(user)) talks.push_back(&talk);
  }
  std::stable_sort(talks.begin(), talks.end(),
                   [](const auto* a, const auto* b) { return a->lastUpdated() > b->lastUpdated(); });
  return talks;
}

// Whom the call names, all of them friends of who calls.
std::vector<UserId> friendsIn(const Json& ids, World& world) {
  const std::vector<UserId>& friends = world.user().friends;
  std::vector<UserId> named;
  for (const Json& id : ids.items()) {
    const auto found = std::find(friends.begin(), friends.end(), id.id());
    if (found == friends.end()) throw Refusal(403, "NotFriends");
    named.push_back(*found);
  }
  return named;
}

Reply success() { return Json::record({{"resultType", "Success"}}); }

Reply moderated() { return Json::record({{"resultType", "Moderated"}}); }

Reply begun(const Conversation& talk, World& world) {
  Json json = toJson(talk, world);
  if (!talk.isGroup) json.set("title", nullptr);  // asked for once more, it has one
  return Json::record({{"resultType", "Success"}, {"conversation", std::move(json)}});
}

Conversation& talkIn(const Json& body, World& world) { return world.talk(body["conversationId"].id().value_or("")); }

const Service CONVERSATIONS = [](Site& site) {
  World& world = site.world;

  site.on("GET", "chat", "v2/get-user-conversations", [&world](const Call& call) -> Reply {
    const int size = std::clamp(call.number("pageSize", 30), 1, 100);
    const std::vector<const Conversation*> talks = ownTalks(world);
    const int first = (std::max(call.number("pageNumber", 1), 1) - 1) * size;
    Json::List list;
    for (int i = first; i < first + size && i < static_cast<int>(talks.size()); ++i) {
      list.push_back(toJson(*talks[static_cast<std::size_t>(i)], world));
    }
    return Json(std::move(list));
  });
  site.on("GET", "chat", "v2/get-conversations", [&world](const Call& call) -> Reply {
    Json::List list;
    for (const Conversation* const talk : world.talks(call.all("conversationIds")))
      list.push_back(toJson(*talk, world));
    return Json(std::move(list));
  });
  site.on("GET", "chat", "v2/get-unread-conversation-count", [&world](const Call&) -> Reply {
    const std::vector<const Conversation*> talks = ownTalks(world);
    const auto unread = std::count_if(talks.begin(), talks.end(),
                                      [&](const auto* talk) { return talk->unreadBy(world.user().id) > 0; });
    return Json::record({{"count", static_cast<int>(unread)}});
  });
  site.on("GET", "chat", "v2/chat-settings", [&world](const Call&) -> Reply {
    world.user();
    return Json::record({{"chatEnabled", true}});
  });

  site.on("POST", "chat", "v2/start-one-to-one-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    const bool isOldName = body.find("participantuserId");  // both are in use
    const Json& id = body[isOldName ? "participantuserId" : "participantUserId"];
    const std::vector<UserId> other = friendsIn(Json::List{id}, world);
    return begun(world.talkWith(other.front()), world);
  });
  site.on("POST", "chat", "v2/start-group-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string title(TextUtility::Trim(body["title"].text().value_or("")));
    if (isModerated(title)) return moderated();
    std::vector<UserId> people = friendsIn(body["participantUserIds"], world);
    people.insert(people.begin(), world.user().id);
    const ConversationId id = world.nextId();
    Conversation& talk = world.conversations[id] = {
        .id = id, .title = title, .people = std::move(people), .isGroup = true, .begun = engine::now()};
    world.tellAll(talk, "NewConversation");
    return begun(talk, world);
  });
  site.on("POST", "chat", "v2/add-to-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = talkIn(body, world);
    const std::vector<UserId> before = talk.people;
    for (const UserId& id : friendsIn(body["participantUserIds"], world)) {
      if (talk.holds(id)) continue;
      talk.people.push_back(id);
      world.tell(id, talk, "AddedToConversation");
    }
    for (const UserId& id : before) world.tell(id, talk, "ParticipantAdded");
    return success();
  });
  site.on("POST", "chat", "v2/remove-from-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = talkIn(body, world);
    const UserId user = world.user().id;
    const UserId leaver = body["participantUserId"].id().value_or("");
    if (leaver != user && talk.people.front() != user) return Reply::error(403, "NotInitiator");
    std::erase(talk.people, leaver);
    world.tell(leaver, talk, "RemovedFromConversation");
    world.tellAll(talk, "ParticipantLeft");
    return success();
  });
  site.on("POST", "chat", "v2/rename-group-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = talkIn(body, world);
    const std::string title(TextUtility::Trim(body["newTitle"].text().value_or("")));
    if (isModerated(title)) return moderated();
    talk.title = title;
    world.tellAll(talk, "ConversationTitleChanged");
    return success();
  });

  site.on("POST", "chat", "v2/set-conversation-universe", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = talkIn(body, world);
    const Game& game = world.game(body["universeId"].id().value_or(""));
    talk.pinnedGame = game.id;
    world.tellAll(talk, "ConversationUniverseChanged",
                  {{"UniverseId", asNumber(game.id)}, {"RootPlaceId", asNumber(game.placeId)}});
    return Json::record();
  });
  site.on("POST", "chat", "v2/reset-conversation-universe", [&world](const Call& call) -> Reply {
    Conversation& talk = talkIn(call.json(), world);
    talk.pinnedGame.clear();
    world.tellAll(talk, "ConversationUniverseChanged");
    return Json::record();
  });
};

}  // namespace

}  // namespace site
