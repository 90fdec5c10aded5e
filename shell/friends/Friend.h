#pragma once

#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "base/Shared.h"
#include "common/Ids.h"

namespace engine {
struct PlatformFriend;
}

namespace shell {

// What a friend does on the site, as the console tells it. In the authoring tool: InForgewell.
ENUMERATION(FriendStatus, Unknown, InGame, InForgewell, Online, Offline);

struct Friend {
  std::string consoleId = {}, gamertag = {};  // "" for who is known only on the site
  UserId userId = {};                         // "" for who has no account there
  std::string name = {};
  FriendStatus status = FriendStatus::Unknown;
  bool isOnConsole = false;  // at this moment
  PlaceId placeId = {};
  std::string location = {};  // of a game: its name
  bool operator==(const Friend&) const = default;

  std::string key() const { return consoleId + "#" + userId; }
  bool isOnline() const { return status != FriendStatus::Offline || isOnConsole; }
};
using FriendList = std::vector<Friend>;

FriendList friendsOf(const std::vector<engine::PlatformFriend>& list);

}  // namespace shell
