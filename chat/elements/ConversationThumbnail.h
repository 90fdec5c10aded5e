#pragma once

#include <vector>

#include "chat/records/Conversation.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ConversationThumbnailProps {
  Shared<Conversation> conversation = {};
  Color maskColor = {};  // what lies behind the picture
  Attributes attributes = {};
  std::vector<Shared<User>> people = {};  // from the store
  bool operator==(const ConversationThumbnailProps&) const = default;
};

// The faces of a conversation in a circle of 48: the other one's with a dot for the presence, or up to four of a group.
class ConversationThumbnail : public vuxel::Component<ConversationThumbnailProps> {
 public:
  static constexpr double SIZE = 48;
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace chat
