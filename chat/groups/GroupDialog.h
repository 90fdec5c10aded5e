#pragma once

#include "chat/records/Conversation.h"
#include "chat/records/Route.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GroupDialogProps {
  RouteParameters parameters = {};
  // From the store.
  Shared<Conversation> conversation = {};
  Shared<User> user = {};
  UserId localUserId = {};
  bool operator==(const GroupDialogProps&) const = default;
};

// What the details of a group ask: its new name, whether to leave it, what to do with a member.
class GroupDialog : public vuxel::Component<GroupDialogProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderRename();
  vuxel::Element renderLeave();
  vuxel::Element renderOptions();
  vuxel::Element renderRemove();
  void remove(const UserId& userId) const;
};

}  // namespace chat
