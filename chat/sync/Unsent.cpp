#include "chat/sync/Unsent.h"

#include <algorithm>

#include "base/Json.h"
#include "chat/records/slices.h"
#include "common/account/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

std::string keyFor(const kelta::Store& store) { return "UnsentChatMessages" + store.state()[slices::LocalUserId]; }
std::string keyOfRead(const kelta::Store& store) { return "UntoldChatReads" + store.state()[slices::LocalUserId]; }

bool isOver(const Json& message) {
  constexpr double A_WEEK = 7 * 24 * 3600;
  return message["since"].number().value_or(0) < engine::wallTime() - A_WEEK;
}

Json::Record stored(const std::string& key) {  // lists of messages by conversation
  Json::Record messages;
  try {
    for (const auto& [id, list] : Json::parse(engine::current().host().storage.get(key)).members()) {
      Json::List present = list.items();
      std::erase_if(present, isOver);
      if (!present.empty()) messages.emplace_back(id, std::move(present));
    }
  } catch (const JsonError&) {  // nothing is stored
  }
  return messages;
}

void keep(const std::string& key, Json::Record messages) {
  engine::current().host().storage.set(key,
                                       messages.empty() ? std::string() : Json::record(std::move(messages)).dump());
}

Json toJson(const Message& message, double since) {
  return Json::record({{"id", message.id},
                       {"since", since},
                       {"messageType", message.messageType},
                       {"content", message.content},
                       {"universeId", message.gameLink},
                       {"sent", timeOf(message)},
                       {"begun", message.begun},
                       {"others", Json::List(message.others.begin(), message.others.end())},
                       {"moderated", message.moderated},
                       {"wasRefused", message.failed && !message.mayHaveArrived}});
}

Message toMessage(const Json& json, const ConversationId& conversationId, const UserId& userId, int order) {
  const bool isModerated = json["moderated"].boolean().value_or(false);
  const double sent = json["sent"].number().value_or(0);
  std::set<MessageId> others;
  for (const Json& id : json["others"].items()) others.insert(id.text().value_or(""));
  return {.id = Message::newSendingId(),
          .conversationId = conversationId,
          .senderTargetId = userId,
          .senderType = "User",
          .sent = DateTime::fromUnixTimestamp(sent),
          .messageType = json["messageType"].text().value_or(""),
          .content = json["content"].text(),
          .gameLink = json["universeId"].id(),
          .order = order,
          .begun = json["begun"].number().value_or(sent),
          .others = std::move(others),
          .moderated = isModerated,
          .failed = !isModerated,
          .mayHaveArrived = !isModerated && json["wasRefused"].boolean() != true};
}

Json::List take(Json::Record& messages, const ConversationId& conversationId) {
  const auto entry = std::ranges::find(messages, conversationId, &Json::Member::first);
  if (entry == messages.end()) return {};
  const Json::List list = entry->second.items();
  messages.erase(entry);
  return list;
}

}  // namespace

void rememberUnsent(const kelta::Store& store, const ConversationId& conversationId, const SendingMessages& messages) {
  const std::string key = keyFor(store);
  Json::Record all = stored(key);
  const Json::List before = take(all, conversationId);
  const auto sinceWhen = [&](const MessageId& id) {
    const auto entry = std::ranges::find_if(before, [&](const Json& json) { return json["id"].text() == id; });
    return entry == before.end() ? engine::wallTime() : (*entry)["since"].number().value_or(0);
  };
  Json::List unsent;
  for (const Shared<Message>& message : messages) unsent.push_back(toJson(*message, sinceWhen(message->id)));
  if (!unsent.empty()) all.emplace_back(conversationId, std::move(unsent));
  keep(key, std::move(all));
}

std::vector<Message> recallUnsent(const kelta::Store& store, const std::vector<ConversationId>& conversationIds) {
  const std::string key = keyFor(store);
  if (engine::current().host().storage.get(key).empty()) return {};
  Json::Record all = stored(key);
  const UserId userId = store.state()[slices::LocalUserId];
  std::vector<Message> messages;
  for (const ConversationId& id : conversationIds) {
    Json::List unsent = take(all, id);
    int order = -static_cast<int>(unsent.size());  // before all that is sent now
    for (Json& json : unsent) {
      messages.push_back(toMessage(json, id, userId, order++));
      json.set("id", messages.back().id);
    }
    if (!unsent.empty()) all.emplace_back(id, std::move(unsent));
  }
  keep(key, std::move(all));
  return messages;
}

void rememberRead(const kelta::Store& store, const ConversationId& conversationId, const MessageId& newest) {
  const std::string key = keyOfRead(store);
  Json::Record all = stored(key);
  (void)take(all, conversationId);
  if (!newest.empty())
    all.emplace_back(conversationId, Json::List{Json::record({{"id", newest}, {"since", engine::wallTime()}})});
  keep(key, std::move(all));
}

std::vector<std::pair<ConversationId, MessageId>> recallRead(const kelta::Store& store) {
  std::vector<std::pair<ConversationId, MessageId>> read;
  for (const auto& [id, messages] : stored(keyOfRead(store)))
    read.emplace_back(id, messages.items().front()["id"].text().value_or(""));
  return read;
}

}  // namespace chat
