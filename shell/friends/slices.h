#pragma once

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/friends/Friend.h"

SHARED_NAMES(shell)

namespace shell {

// In the console's order. What is shown stands still while somebody looks.
struct Friends {
  Shared<FriendList> latest = {}, shown = {};  // null: not known yet
  bool operator==(const Friends&) const = default;
};

namespace slices {
extern const kelta::Slice<shell::Friends> Friends;
}

}  // namespace shell
