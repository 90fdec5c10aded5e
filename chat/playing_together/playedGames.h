#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/users/User.h"

namespace kelta {
class State;
}

namespace chat {

struct Conversation;

struct PlayedGame {
  PlaceId placeId = {};                    // its first place
  std::vector<Shared<User>> players = {};  // who was online last comes first
  bool isPinned = false;                   // to the conversation
  bool operator==(const PlayedGame&) const = default;
};
using PlayedGames = std::vector<PlayedGame>;

// What the others of a conversation play: the game with the most players first, but a pinned one before all.
PlayedGames playedGames(const kelta::State& state, const Conversation& conversation);

// What one can play together: that, and the pinned game though nobody is in it; without both, the game that the user
// has played last.
PlayedGames offeredGames(const kelta::State& state, const Conversation& conversation);

}  // namespace chat
