#include "base/Text.h"
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/readRecords.h"
#include "site/timeText.h"

namespace site {

namespace {

struct Answer {
  std::string to, answer;
};

Json toJson(const Message& message, const UserId& reader, bool isRead) {
  Json json = Json::record({{"id", message.id},
                            {"senderType", "User"},
                            {"senderTargetId", asNumber(message.senderId)},
                            {"sent", timeText(message.sent)},
                            {"read", isRead},
                            {"messageType", message.gameId.empty() ? "PlainText" : "Link"}});
  if (message.gameId.empty()) {
    json.set("content", message.senderId == reader ? message.text : asHeard(message.text));
  } else {
    const Json game = Json::record({{"universeId", asNumber(message.gameId)}});
    json.set("link", Json::record({{"type", "Game"}, {"game", game}}));
  }
  return json;
}

// The newest first, all older than `before` (the newest for "").
Json latest(const Conversation& talk, const UserId& reader, int count, const std::string& before) {
  Json::List list;
  bool isOlder = before.empty();
  int unread = talk.unreadBy(reader);
  for (auto message = talk.messages.rbegin(); message != talk.messages.rend() && count > 0; ++message, --unread) {
    if (isOlder) {
      list.push_back(toJson(*message, reader, unread <= 0));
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

std::vector<UserId> othersThere(const Conversation& talk, const UserId& speaker, const World& world) {
  std::vector<UserId> there;
  for (const UserId& id : talk.people) {
    const bool isThere = world.whereabouts(world.people.at(id)).presence != Presence::Offline;
    if (id != speaker && isThere) there.push_back(id);
  }
  return there;
}

// Somebody who is there reads what the user wrote last, types for a while, and says something that fits.
void answer(World& world, const Conversation& talk, const std::vector<Answer>& answers) {
  constexpr double READS = 1.5;
  constexpr double TYPES = 3;
  engine::after(READS, [&world, &answers, talkId = talk.id, read = talk.messages.back().id] {
    const Conversation& talk = world.conversations.at(talkId);
    const Message& last = talk.messages.back();
    const std::vector<UserId> there = othersThere(talk, last.senderId, world);
    if (there.empty() || last.id != read) return;
    const UserId who = there[talk.messages.size() % there.size()];
    std::vector<std::string> fitting;
    for (const Answer& candidate : answers) {
      if (candidate.to == kindOf(last)) fitting.push_back(candidate.answer);
    }
    world.tellAll(talk, "ParticipantTyping", {{"UserId", asNumber(who)}});
    engine::after(TYPES, [&world, talkId, who, words = fitting[talk.messages.size() * 7 % fitting.size()]] {
      Conversation& talk = world.conversations.at(talkId);
      if (talk.holds(who)) world.say(talk, who, words);
    });
  });
}

const Service MESSAGES = [](Site& site) {
  World& world = site.world;
  const auto talkIn = [&world](const Json& body) -> Conversation& {
    return world.talk(body["conversationId"].id().value_or(""));
  };

  site.on("GET", "chat", "v2/get-messages", [&world](const Call& call) -> Reply {
    return latest(world.talk(call["conversationId"]), world.user().id, call.number("pageSize", 30),
                  call["exclusiveStartMessageId"]);
  });
  site.on("GET", "chat", "v2/multi-get-latest-messages", [&world](const Call& call) -> Reply {
    Json::List list;
    for (const Conversation* const talk : world.talks(call.all("conversationIds"))) {
      list.push_back(Json::record({{"conversationId", asNumber(talk->id)},
                                   {"chatMessages", latest(*talk, world.user().id, call.number("pageSize", 1), "")}}));
    }
    return Json(std::move(list));
  });
  site.on("POST", "chat", "v2/mark-as-read", [&world, talkIn](const Call& call) -> Reply {
    const Json body = call.json();
    Conversation& talk = talkIn(body);
    const auto last = std::find_if(talk.messages.rbegin(), talk.messages.rend(),
                                   [&](const Message& message) { return message.id == body["endMessageId"].id(); });
    const bool isKnown = last != talk.messages.rend();
    int& unread = talk.unread[world.user().id];
    unread = isKnown ? std::min(unread, static_cast<int>(last - talk.messages.rbegin())) : 0;
    return Json::record({{"resultType", "Success"}});
  });
  site.on("POST", "chat", "v2/update-user-typing-status", [&world, talkIn](const Call& call) -> Reply {
    const Json body = call.json();
    const Conversation& talk = talkIn(body);
    const UserId& user = world.user().id;
    for (const UserId& id : talk.people) {
      if (id != user && body["isTyping"] == Json(true))
        world.tell(id, talk, "ParticipantTyping", {{"UserId", asNumber(user)}});
    }
    return Json::record({{"resultType", "Success"}});
  });

  // Keeps what somebody says: words, or a link to a game.
  const auto answers = std::make_shared<std::vector<Answer>>(
      readRecords<Answer>("answers", {{"to", &Answer::to}, {"answer", &Answer::answer}}));
  const auto post = [&world, answers](Conversation& talk, const std::string& text, const UniverseId& gameId) -> Reply {
    if (isModerated(text)) return Json::record({{"resultType", "Moderated"}});
    const Message& message = world.say(talk, world.user().id, text, gameId);
    if (message.senderId == world.userId) answer(world, talk, *answers);
    Json reply = Json::record({{"resultType", "Success"},
                               {"conversationId", asNumber(talk.id)},
                               {"messageId", message.id},
                               {"sent", timeText(message.sent)},
                               {"filteredForReceivers", asHeard(text) != text},
                               {"messageType", gameId.empty() ? "PlainText" : "Link"}});
    if (gameId.empty()) {
      reply.set("content", text);
    } else {
      reply.set("chatMessageLinkType", "Game");
      reply.set("universeId", asNumber(gameId));
    }
    return reply;
  };
  site.on("POST", "chat", "v2/send-message", [talkIn, post](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string text = body["message"].text().value_or("");
    return text.empty() ? Reply::error(400, "NoMessage") : post(talkIn(body), text, "");
  });
  site.on("POST", "chat", "v2/send-game-link-message", [&world, talkIn, post](const Call& call) -> Reply {
    const Json body = call.json();
    return post(talkIn(body), "", world.game(body["universeId"].id().value_or("")).id);
  });
};

}  // namespace

}  // namespace site
