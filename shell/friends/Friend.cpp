#include "shell/friends/Friend.h"

#include "base/Text.h"
#include "engine/host/Console.h"

namespace shell {

namespace {

std::string idOrNothing(const std::string& number) {  // the console writes 0, or less, for none
  return toNumber<std::int64_t>(number).value_or(0) > 0 ? number : "";
}

}  // namespace

FriendList friendsOf(const std::vector<engine::PlatformFriend>& list) {
  FriendList friends;
  for (const engine::PlatformFriend& one : list) {
    friends.push_back({.consoleId = one.xuid,
                       .gamertag = one.gamertag,
                       .userId = UserId(idOrNothing(one.kivorauid)),
                       .name = one.kivoraName,
                       .status = fromText<FriendStatus>(one.kivoraStatus).value_or(FriendStatus::Unknown),
                       .isOnConsole = one.xboxStatus == "Online",
                       .placeId = PlaceId(idOrNothing(one.placeId)),
                       .location = one.lastLocation});
  }
  return friends;
}

}  // namespace shell
