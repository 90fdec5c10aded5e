#include "base/Text.h"
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/notify.h"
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
       {"hasUnreadMessages", talk.unread > 0},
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
  std::vector<const Conversation*> talks;
  for (const auto& [id, talk] : world.conversations) {
    if (talk.holds(world.user().id)) talks.push_back(&talk);
  }
  std::stable_sort(talks.begin(), talks.end(),
                   [](const auto* a, const auto* b) { return a->lastUpdated() > b->lastUpdated(); });
  return talks;
}

// Adds to the talk whom the call names: the user's friends.
Reply add(const Json& ids, Conversation& talk, World& world) {
  for (const Json& json : ids.items()) {
    const UserId id = json.id().value_or("");
    const std::vector<UserId>& friends = world.user().friends;
    if (std::find(friends.begin(), friends.end(), id) == friends.end()) return Reply::error(403, "NotFriends");
    if (!talk.holds(id)) talk.people.push_back(id);
  }
  return Json::record({{"resultType", "Success"}, {"conversation", toJson(talk, world)}});
}

void tell(const char* type, const Conversation& talk, Json::Record more = {}) {
  more.emplace_back("ConversationId", asNumber(talk.id));
  notify("ChatNotifications", type, std::move(more));
}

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
    for (const ConversationId id : call.all("conversationIds")) list.push_back(toJson(world.talk(id), world));
    return Json(std::move(list));
  });
  site.on("GET", "chat", "v2/get-unread-conversation-count", [&world](const Call&) -> Reply {
    const std::vector<const Conversation*> talks = ownTalks(world);
    const auto unread = std::count_if(talks.begin(), talks.end(), [](const auto* talk) { return talk->unread > 0; });
    return Json::record({{"count", static_cast<int>(unread)}});
  });
  site.on("GET", "chat", "v2/chat-settings", [&world](const Call&) -> Reply {
    world.user();
    return Json::record({{"chatEnabled", true}});
  });

  site.on("POST", "chat", "v2/start-one-to-one-conversation", [&world](const Call& call) -> Reply {
    const Json id = call.json()["participantuserId"];
    const std::vector<UserId>& friends = world.user().friends;
    if (std::find(friends.begin(), friends.end(), id.id()) == friends.end()) return Reply::error(403, "NotFriends");
    return Json::record({{"resultType", "Success"}, {"conversation", toJson(world.talkWith(*id.id()), world)}});
  });
  site.on("POST", "chat", "v2/start-group-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation talk = {.id = world.nextId(),
                         .title = body["title"].text().value_or(""),
                         .people = {world.user().id},
                         .isGroup = true,
                         .begun = engine::now()};
    Reply reply = add(body["participantUserIds"], talk, world);
    if (reply.answer().reply.StatusCode == 200) {
      tell("NewConversation", talk);
      world.conversations[talk.id] = std::move(talk);
    }
    return reply;
  });
  site.on("POST", "chat", "v2/add-to-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = world.talk(body["conversationId"].id().value_or(""));
    tell("ParticipantAdded", talk);
    return add(body["participantUserIds"], talk, world);
  });
  site.on("POST", "chat", "v2/remove-from-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = world.talk(body["conversationId"].id().value_or(""));
    const std::string leaver = body["participantUserId"].id().value_or("");
    const bool isUser = leaver == world.user().id;
    if (!isUser && talk.people.front() != world.user().id) return Reply::error(403, "NotInitiator");
    std::erase(talk.people, leaver);
    tell(isUser ? "ConversationRemoved" : "ParticipantLeft", talk);
    return Json::record({{"resultType", "Success"}});
  });
  site.on("POST", "chat", "v2/rename-group-conversation", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = world.talk(body["conversationId"].id().value_or(""));
    const std::string title = body["newTitle"].text().value_or("");
    if (isModerated(title)) return Json::record({{"resultType", "Moderated"}});
    talk.title = title;
    tell("ConversationTitleChanged", talk);
    return Json::record({{"resultType", "Success"}});
  });

  const auto pin = [&world](const Call& call, bool isPinning) -> Reply {
    const Json body = call.json();
    Conversation& talk = world.talk(body["conversationId"].id().value_or(""));
    talk.pinnedGame = isPinning ? world.game(body["universeId"].id().value_or("")).id : "";
    Json::Record game;
    if (isPinning) {
      game = {{"UniverseId", asNumber(talk.pinnedGame)},
              {"RootPlaceId", asNumber(world.game(talk.pinnedGame).placeId)}};
    }
    tell("ConversationUniverseChanged", talk, std::move(game));
    return Json::record();
  };
  site.on("POST", "chat", "v2/set-conversation-universe", [pin](const Call& call) { return pin(call, true); });
  site.on("POST", "chat", "v2/reset-conversation-universe", [pin](const Call& call) { return pin(call, false); });
};

}  // namespace

}  // namespace site
