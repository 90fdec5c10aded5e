#pragma once

#include <vector>

#include "common/Ids.h"
#include "common/users/slices.h"
#include "packages/vuxel/Element.h"

namespace chat {

struct ChosenFriendsProps {
  std::vector<Shared<User>> friends = {};  // in the order in which they were chosen
  std::size_t maxCount = 0;
  Callback<void(const UserId&)> onActivated = {};
};

// A place for each friend who can be chosen, with the faces of those who are. While rendering.
vuxel::Element ChosenFriends(const ChosenFriendsProps& props);

}  // namespace chat
