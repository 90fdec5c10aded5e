#pragma once

#include <exception>
#include <string>
#include <vector>

#include "base/Shared.h"
#include "common/http/PerformFetch.h"
#include "common/users/User.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

using UserMap = immo::Map<UserId, Shared<User>>;

struct FriendFetches {  // by the user whose friends are fetched
  immo::Map<UserId, RetrievalStatus> retrievalStatus;
  immo::Map<UserId, std::exception_ptr> retrievalFailureResponse;  // the last one stays
  bool operator==(const FriendFetches&) const = default;
};

namespace slices {
extern const kelta::Slice<UserMap> Users;
extern const kelta::Slice<FriendFetches> Friends;
extern const kelta::Slice<int> FriendCount;
extern const kelta::Slice<immo::Map<UniverseId, std::vector<UserId>>> InGameUsersByGame;  // who plays what
}  // namespace slices
