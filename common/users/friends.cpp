#include "common/users/friends.h"

#include <tuple>

#include "base/Sorted.h"
#include "base/Text.h"
#include "common/account/slices.h"
#include "common/users/thunks.h"

namespace {

int rankOf(const Shared<User>& user) {
  switch (user->presence.value_or(PresenceType::OFFLINE)) {
    case PresenceType::IN_GAME: return 0;
    case PresenceType::IN_FORGEWELL: return 1;
    case PresenceType::ONLINE: return 2;
    case PresenceType::OFFLINE: return 3;
  }
  return 3;
}

}  // namespace

bool sortFriendsByPresence(const Shared<User>& a, const Shared<User>& b) {
  return std::pair(rankOf(a), lowered(a->name)) < std::pair(rankOf(b), lowered(b->name));
}

bool sortFriendsByPresenceAndRecency(const Shared<User>& a, const Shared<User>& b) {
  return std::tuple(rankOf(a), -a->lastOnline.value_or(0), lowered(a->name)) <
         std::tuple(rankOf(b), -b->lastOnline.value_or(0), lowered(b->name));
}

RetrievalStatus friendsStatus(const kelta::State& state) {
  return thunks::ApiFetchUsersFriends.GetFetchingStatus(state, state[slices::LocalUserId]);
}

std::vector<Shared<User>> allFriends(const kelta::State& state) {
  std::vector<Shared<User>> friends;
  for (const auto& [id, user] : state[slices::Users]) {
    if (user->isFriend == true) friends.push_back(user);
  }
  return sorted(std::move(friends), sortFriendsByPresence);
}

std::vector<Shared<User>> friendsInGame(const kelta::State& state, const UniverseId& universeId) {
  std::vector<Shared<User>> friends;
  for (const UserId& id : state[slices::InGameUsersByGame].get(universeId)) {
    const Shared<User> user = state[slices::Users].get(id);
    if (user && user->isFriend == true) friends.push_back(user);
  }
  return sorted(std::move(friends), sortFriendsByPresenceAndRecency);
}
