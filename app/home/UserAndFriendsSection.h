#pragma once

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserAndFriendsSectionProps {
  Shared<User> localUserModel = {};
  Callback<void()> onActivated = {};  // the name was tapped
  double margin = 24;                 // of the page
  bool operator==(const UserAndFriendsSectionProps&) const = default;
};

// The head of Home where the person stands as a figure, beside the friends. The figure leads to the avatar editor.
class UserAndFriendsSection : public vuxel::Component<UserAndFriendsSectionProps> {
  vuxel::Element render() override;
  vuxel::Element renderUser();
  void openEditor() const;
};

}  // namespace app
