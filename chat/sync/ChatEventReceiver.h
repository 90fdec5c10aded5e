#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/Json.h"
#include "base/Promise.h"
#include "chat/records/Conversation.h"
#include "engine/Owner.h"

class Session;
namespace kelta {
class State;
}

namespace chat {

// Brings into the store what the host hears of the chat over its realtime connection, and after a break what it has
// missed; opens the conversations that the host asks for; and tells it how many are unread. It runs as long as the
// program, whether the chat is on the screen or not.
class ChatEventReceiver final : public Owner {
 public:
  explicit ChatEventReceiver(Session& session);

 private:
  bool isSomebodyHere() const;
  void follow(const Json& detail, const std::string& type);
  void followFriends(const kelta::State& state);
  void open(std::function<Promise<Done>()> conversation);
  void followConnection(const std::string& state, const std::string& number, const std::string& numbers);
  bool hasMissed(const std::string& number, const std::string& numbers);
  Promise<Done> refresh();

  Session& _session;
  std::function<Promise<Done>()> _waiting;  // for somebody to sign in
  std::string _lastNumber;                  // of the connection's events when it was last made
  std::string _lastChatNumber;              // of the last event of the chat
  Newest _refreshes;
  std::map<ConversationId, Newest> _changes;
};

}  // namespace chat
