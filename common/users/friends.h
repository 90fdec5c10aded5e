#pragma once

#include <vector>

#include "common/users/slices.h"
#include "packages/kelta/State.h"

// Orders for `sorted`: who plays comes first, then who is online; of two alike, who was there last, or by name.
bool sortFriendsByPresence(const Shared<User>& a, const Shared<User>& b);
bool sortFriendsByPresenceAndRecency(const Shared<User>& a, const Shared<User>& b);

RetrievalStatus friendsStatus(const kelta::State& state);         // how far fetching them is
std::vector<Shared<User>> allFriends(const kelta::State& state);  // by presence
std::vector<Shared<User>> friendsInGame(const kelta::State& state, const UniverseId& universeId);  // by recency
