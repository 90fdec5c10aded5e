#include "common/users/slices.h"

#include <algorithm>

#include "common/thumbnails/actions.h"
#include "common/users/actions.h"
#include "engine/Engine.h"

namespace {

using Players = immo::Map<UniverseId, std::vector<UserId>>;

// The map with one stored user changed. A user who is not stored stays unknown.
template <class Change>
UserMap changed(const UserMap& users, const UserId& userId, Change change) {
  const Shared<User> stored = users.get(userId);
  if (!stored) return users;
  User user = *stored;
  change(user);
  return user == *stored ? users : users.set(userId, share(std::move(user)));
}

void warnOfUnknown(const UserMap& users, const char* deed, const UserId& userId) {
  if (!users.contains(userId))
    engine::current().warn(std::string(deed) + " on user " + userId + " who doesn't exist yet");
}

Players withPlayer(const Players& players, const UserId& userId, const UniverseId& universeId) {
  std::vector<UserId> there = players.get(universeId);
  if (std::find(there.begin(), there.end(), userId) != there.end()) return players;
  there.push_back(userId);
  return players.set(universeId, std::move(there));
}

Players withoutPlayer(const Players& players, const UserId& userId, const UniverseId& universeId) {
  std::vector<UserId> there = players.get(universeId);
  return std::erase(there, userId) > 0 ? players.set(universeId, std::move(there)) : players;
}

}  // namespace

const kelta::Slice<UserMap> slices::Users{
    "Users",
    {},
    [](const UserMap& users, const actions::AddUser& action) { return users.set(action.user->id, action.user); },
    [](UserMap users, const actions::AddUsers& action) {
      for (const auto& [id, user] : action.users) {
        const Shared<User> stored = users.get(id);
        if (!stored) {
          users = users.set(id, user);
        } else if (User merged = merge(*stored, *user); merged != *stored) {
          users = users.set(id, share(std::move(merged)));
        }
      }
      return users;
    },
    [](const UserMap& users, const actions::SetUserIsFriend& action) {
      warnOfUnknown(users, "Setting isFriend", action.userId);
      return changed(users, action.userId, [&](User& user) { user.isFriend = action.isFriend; });
    },
    [](const UserMap& users, const actions::SetUserPresence& action) {
      warnOfUnknown(users, "Setting presence", action.userId);
      return changed(users, action.userId, [&](User& user) {
        user.presence = action.presence;
        if (action.lastLocation) user.lastLocation = action.lastLocation;
      });
    },
    [](const UserMap& users, const actions::ReceivedUserPresence& action) {
      return changed(users, action.update.id, [&](User& user) { user = merge(std::move(user), action.update); });
    },
    [](const UserMap& users, const actions::SetUserThumbnail& action) {
      return changed(users, action.userId,
                     [&](User& user) { user.thumbnails[action.thumbnailType][action.thumbnailSize] = action.image; });
    },
    [](const UserMap& users, const actions::SetUserMembershipType& action) {
      return changed(users, action.userId, [&](User& user) { user.membership = action.membershipType; });
    },
    [](const UserMap& users, const actions::RemoveUser& action) {
      return users.contains(action.userId) ? users.erase(action.userId) : users;
    }};

const kelta::Slice<int> slices::FriendCount{"FriendCount", 0,
                                            [](int, const actions::SetFriendCount& action) { return action.count; }};

const kelta::Slice<Players> slices::InGameUsersByGame{
    "InGameUsersByGame",
    {},
    [](Players players, const actions::ReceivedUserPresence& action) {
      const std::optional<UniverseId>& now = action.update.universeId;
      if (action.previousUniverseId && action.previousUniverseId != now)
        players = withoutPlayer(players, action.update.id, *action.previousUniverseId);
      return now ? withPlayer(players, action.update.id, *now) : players;
    },
    [](const Players& players, const actions::SetGameUserIsPlaying& action) {
      return withPlayer(players, action.userId, action.universeId);
    }};
