#include "site/Site.h"
#include "site/timeText.h"

namespace site {

namespace {

Json toJson(const Conversation& conversation, const World& world) {
  Json::List participants;
  for (const std::string& id : conversation.people) {
    participants.push_back(
        Json::record({{"type", "User"}, {"targetId", std::stol(id)}, {"name", world.people.at(id).name}}));
  }
  return Json::record({{"id", std::stol(conversation.id)},
                       {"title", conversation.title},
                       {"conversationType", conversation.isGroup() ? "MultiUserConversation" : "OneToOneConversation"},
                       {"participants", std::move(participants)}});
}

// Keeps the message that `write` fills, if the user is in the conversation.
template <class Write>
Reply post(World& world, const Json& body, Write write) {
  const auto conversation = world.conversations.find(body["conversationId"].id().value_or(""));
  if (conversation == world.conversations.end()) return Reply::error(403, "NotInConversation");
  Message& message = world.say(conversation->second, world.user().id);
  write(message);
  return Json::record({{"resultType", "Success"},
                       {"messageId", message.id},
                       {"messageType", message.gameId.empty() ? "PlainText" : "Link"},
                       {"sent", timeText(message.sent)}});
}

const Service CHAT = [](Site& site) {
  World& world = site.world;

  site.on("POST", "chat", "v2/start-one-to-one-conversation", [&world](const Call& call) -> Reply {
    const std::string personId = call.json()["participantuserId"].id().value_or("");
    const auto& friends = world.user().friends;
    if (std::find(friends.begin(), friends.end(), personId) == friends.end()) return Reply::error(403, "NotFriends");
    return Json::record({{"resultType", "Success"}, {"conversation", toJson(world.talkWith(personId), world)}});
  });

  site.on("POST", "chat", "v2/send-message", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    const auto text = body["message"].text();
    if (!text || text->empty()) return Reply::error(400, "NoMessage");
    return post(world, body, [&](Message& message) { message.text = *text; });
  });

  site.on("POST", "chat", "v2/send-game-link-message", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string universeId = body["universeId"].id().value_or("");
    if (!world.games.contains(universeId)) return Reply::error(400, "NoGame");
    return post(world, body, [&](Message& message) { message.gameId = universeId; });
  });
};

}  // namespace

}  // namespace site
