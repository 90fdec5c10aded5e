#pragma once

#include <string>
#include <vector>

#include "base/Shared.h"
#include "common/http/PerformFetch.h"
#include "common/users/User.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

using UserMap = immo::Map<UserId, Shared<User>>;

namespace slices {
extern const kelta::Slice<UserMap> Users;
extern const kelta::Slice<int> FriendCount;
extern const kelta::Slice<immo::Map<UniverseId, std::vector<UserId>>> InGameUsersByGame;  // who plays what
}  // namespace slices
