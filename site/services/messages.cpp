#include "base/Text.h"
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/notify.h"
#include "site/readRecords.h"
#include "site/timeText.h"

namespace site {

namespace {

struct Answer {
  std::string to, answer;
};

Json toJson(const Message& message, bool isRead) {
  Json json = Json::record({{"id", message.id},
                            {"senderType", "User"},
                            {"senderTargetId", asNumber(message.senderId)},
                            {"sent", timeText(message.sent)},
                            {"read", isRead},
                            {"messageType", message.gameId.empty() ? "PlainText" : "Link"}});
  if (message.gameId.empty()) {
    json.set("content", message.text);
  } else {
    const Json game = Json::record({{"universeId", asNumber(message.gameId)}});
    json.set("link", Json::record({{"type", "Game"}, {"game", game}}));
  }
  return json;
}

// The newest first, all older than `before` (the newest for "").
Json latest(const Conversation& talk, int count, const std::string& before) {
  Json::List list;
  bool isOlder = before.empty();
  int unread = talk.unread;
  for (auto message = talk.messages.rbegin(); message != talk.messages.rend() && count > 0; ++message, --unread) {
    if (isOlder) {
      list.push_back(toJson(*message, unread <= 0));
      --count;
    }
    isOlder |= message->id == before;
  }
  return list;
}

std::string kindOf(const Message& message) {  // as the table of answers names them
  const std::string text = " " + lowered(message.text);
  const auto says = [&](std::initializer_list<const char*> words) {
    return std::any_of(words.begin(), words.end(),
                       [&](const char* word) { return text.find(word) != std::string::npos; });
  };
  if (!message.gameId.empty() || says({" join", " play", " come"})) return "invitation";
  if (says({" thank", " thx"})) return "thanks";
  if (says({" hi", " hello", " hey", " good morning"})) return "greeting";
  return text.ends_with('?') ? "question" : "other";
}

// Somebody who is there types for a while, and says something that fits.
void answer(World& world, const ConversationId& talkId, const std::vector<Answer>& answers) {
  constexpr double READS = 1.5;
  constexpr double TYPES = 3;
  const Conversation& talk = world.talk(talkId);
  std::vector<UserId> there;
  for (const UserId& id : talk.people) {
    const bool isThere = world.whereabouts(world.people.at(id)).presence != Presence::Offline;
    if (id != world.userId && isThere) there.push_back(id);
  }
  std::vector<std::string> fitting;
  for (const Answer& candidate : answers) {
    if (candidate.to == kindOf(talk.messages.back())) fitting.push_back(candidate.answer);
  }
  if (there.empty()) return;
  const UserId who = there[talk.messages.size() % there.size()];
  const std::string words = fitting[talk.messages.size() * 7 % fitting.size()];
  const Json id = asNumber(talkId);
  engine::after(READS, [id, who] {
    notify("ChatNotifications", "ParticipantTyping", {{"ConversationId", id}, {"UserId", asNumber(who)}});
  });
  engine::after(READS + TYPES, [&world, id, who, words] {
    Conversation& talk = world.conversations.at(*id.id());
    world.say(talk, who).text = words;
    ++talk.unread;
    notify("ChatNotifications", "NewMessage", {{"ConversationId", id}});
  });
}

const Service MESSAGES = [](Site& site) {
  World& world = site.world;
  const std::vector<Answer> answers =
      readRecords<Answer>("answers", {{"to", &Answer::to}, {"answer", &Answer::answer}});

  site.on("GET", "chat", "v2/get-messages", [&world](const Call& call) -> Reply {
    return latest(world.talk(call["conversationId"]), call.number("pageSize", 30), call["exclusiveStartMessageId"]);
  });
  site.on("GET", "chat", "v2/multi-get-latest-messages", [&world](const Call& call) -> Reply {
    Json::List list;
    for (const ConversationId id : call.all("conversationIds")) {
      list.push_back(Json::record({{"conversationId", asNumber(id)},
                                   {"chatMessages", latest(world.talk(id), call.number("pageSize", 1), "")}}));
    }
    return Json(std::move(list));
  });
  site.on("POST", "chat", "v2/mark-as-read", [&world](const Call& call) -> Reply {
    world.talk(call.json()["conversationId"].id().value_or("")).unread = 0;
    return Json::record({{"resultType", "Success"}});
  });
  site.on("POST", "chat", "v2/update-user-typing-status", [&world](const Call& call) -> Reply {
    world.talk(call.json()["conversationId"].id().value_or(""));
    return Json::record({{"resultType", "Success"}});
  });

  // Keeps what the user says: words, or a link to a game.
  const auto post = [&world, answers](const Json& body, const std::string& text, const UniverseId& gameId) -> Reply {
    Conversation& talk = world.talk(body["conversationId"].id().value_or(""));
    if (isModerated(text)) return Json::record({{"resultType", "Moderated"}});
    Message& message = world.say(talk, world.user().id);
    message.text = text;
    message.gameId = gameId;
    const Json id = asNumber(talk.id);
    notify("ChatNotifications", "NewMessageBySelf", {{"ConversationId", id}});
    Json reply = Json::record({{"resultType", "Success"},
                               {"conversationId", id},
                               {"messageId", message.id},
                               {"sent", timeText(message.sent)},
                               {"filteredForReceivers", false},
                               {"messageType", gameId.empty() ? "PlainText" : "Link"}});
    if (gameId.empty()) {
      reply.set("content", text);
    } else {
      reply.set("chatMessageLinkType", "Game");
      reply.set("universeId", asNumber(gameId));
    }
    answer(world, talk.id, answers);
    return reply;
  };
  site.on("POST", "chat", "v2/send-message", [post](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string text = body["message"].text().value_or("");
    return text.empty() ? Reply::error(400, "NoMessage") : post(body, text, "");
  });
  site.on("POST", "chat", "v2/send-game-link-message", [&world, post](const Call& call) -> Reply {
    const Json body = call.json();
    return post(body, "", world.game(body["universeId"].id().value_or("")).id);
  });
};

}  // namespace

}  // namespace site
