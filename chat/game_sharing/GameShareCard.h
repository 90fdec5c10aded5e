#pragma once

#include <string>

#include "chat/records/Conversation.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GameShareCardProps {
  Shared<Conversation> conversation = {};
  std::string outcome = {};  // of sending it, in place of the button
  Callback<void(const Shared<Conversation>&)> onSent = {};
  // From the store.
  std::string alias = {};
  Shared<User> other = {};  // of two
  bool operator==(const GameShareCardProps&) const = default;
};

// A conversation that the game can be sent into, once.
class GameShareCard : public vuxel::Component<GameShareCardProps> {
 public:
  static constexpr double HEIGHT = 64;
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace chat
