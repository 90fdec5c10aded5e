#pragma once

#include <string>

#include "chat/playing_together/playedGames.h"
#include "chat/records/Conversation.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ConversationEntryProps {
  Shared<Conversation> conversation = {};
  bool isOpen = false;  // beside the list
  double today = 0;     // `startOfDay()`
  Callback<void(const Shared<Conversation>&)> onActivated = {};
  // From the store.
  std::string alias = {};
  PlayedGames games = {};
  bool operator==(const ConversationEntryProps&) const = default;
};

// A row of the hub: with whom one talks, what was said last and when, or in place of that what they play.
class ConversationEntry : public vuxel::Component<ConversationEntryProps> {
 public:
  static constexpr double HEIGHT = 72;
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace chat
