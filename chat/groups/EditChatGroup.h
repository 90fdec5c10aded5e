#pragma once

#include <vector>

#include "chat/records/Conversation.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct EditChatGroupProps {
  ConversationId conversationId = {};
  Shared<Conversation> conversation = {};  // from the store; null once the person is no longer in it
  bool operator==(const EditChatGroupProps&) const = default;
};

struct EditChatGroupState {
  std::vector<UserId> chosen = {};
  bool isAdding = false;
  bool operator==(const EditChatGroupState&) const = default;
};

// Adds friends to a group. Added to a chat with one friend they make a new group with that one.
class EditChatGroup : public vuxel::Component<EditChatGroupProps, EditChatGroupState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  vuxel::Element render() override;
  Promise<Done> add();

  std::vector<UserId> _members;  // when the screen was opened
};

}  // namespace chat
