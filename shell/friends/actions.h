#pragma once

#include <string_view>

#include "common/SharedNames.h"
#include "shell/friends/Friend.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetFriends {
  static constexpr std::string_view type = "SetFriendsData";
  FriendList friends;
};

struct ShowLatestFriends {  // to whoever comes back from elsewhere
  static constexpr std::string_view type = "ShowLatestFriends";
};

}  // namespace shell::actions
