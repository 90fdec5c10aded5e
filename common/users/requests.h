#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/users/User.h"

class Networking;

struct FriendCountReply {
  std::optional<int> count;
  bool isGood = false;  // the count may be stored
};

bool isNewFriendsEndpointsEnabled();

namespace requests {

Promise<FriendCountReply> UsersGetFriendCount(const Networking& networking);  // of the local user
Promise<std::vector<User>> UsersGetFriends(const Networking& networking, UserId userId);
// Updates: each holds only what it sets.
Promise<std::vector<User>> UsersGetPresence(const Networking& networking, std::vector<UserId> userIds);

}  // namespace requests
