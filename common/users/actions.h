#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "base/Shared.h"
#include "common/users/User.h"

namespace actions {

struct AddUser {
  static constexpr std::string_view type = "AddUser";
  Shared<User> user;  // in place of any stored record
};
struct AddUsers {
  static constexpr std::string_view type = "AddUsers";
  std::map<UserId, Shared<User>> users;  // laid over the stored records
};
struct RemoveUser {
  static constexpr std::string_view type = "RemoveUser";
  UserId userId;
};
struct SetUserIsFriend {
  static constexpr std::string_view type = "SetUserIsFriend";
  UserId userId;
  bool isFriend = false;
};
struct SetUserPresence {
  static constexpr std::string_view type = "SetUserPresence";
  UserId userId;
  PresenceType presence = PresenceType::OFFLINE;
  std::optional<std::string> lastLocation = {};
};
struct SetUserMembershipType {
  static constexpr std::string_view type = "SetUserMembershipType";
  UserId userId;
  int membershipType = 0;
};
struct ReceivedUserPresence {
  static constexpr std::string_view type = "ReceivedUserPresence";
  User update;  // its id, its presence and where it is
  std::optional<UniverseId> previousUniverseId = {};
};
struct SetGameUserIsPlaying {
  static constexpr std::string_view type = "SetGameUserIsPlaying";
  UserId userId;
  UniverseId universeId;
};
struct SetFriendCount {
  static constexpr std::string_view type = "SetFriendCount";
  int count = 0;
};

}  // namespace actions
