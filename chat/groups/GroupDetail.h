#pragma once

#include <vector>

#include "chat/records/Conversation.h"
#include "chat/records/Route.h"
#include "common/users/User.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GroupDetailProps {
  ConversationId conversationId = {};
  // From the store.
  Shared<Conversation> conversation = {};
  std::vector<Shared<User>> members = {};
  UserId localUserId = {};
  bool operator==(const GroupDetailProps&) const = default;
};

struct GroupDetailState {
  bool showsAllMembers = false;
  bool operator==(const GroupDetailState&) const = default;
};

// A conversation's name and members, and what can be done with them.
class GroupDetail : public vuxel::Component<GroupDetailProps, GroupDetailState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Children renderMembers();
  void addFriends();
  void ask(GenericDialogType dialog, const UserId& userId = {});

  const vuxel::Binding<double> _width{0};  // of the rows
  const Callback<void(const UserId&)> _showOptions = [this](const UserId& userId) {
    if (userId != props.localUserId) ask(GenericDialogType::ParticipantDialog, userId);
  };
};

}  // namespace chat
