#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/users/User.h"

namespace chat {

// A game that people of a conversation play.
struct ActivelyPlayedGame {
  PlaceId placeId = {};                    // its root place
  std::vector<Shared<User>> friends = {};  // who plays it, the one seen last first
  bool isPinned = false, isRecommended = false;
  bool operator==(const ActivelyPlayedGame&) const = default;
};

// What these people play: the pinned game first, then what most of them are in. They are all in some game.
std::vector<ActivelyPlayedGame> getSortedGames(const PlaceId& pinnedRootPlaceId,
                                               const std::vector<Shared<User>>& inGameParticipants);
// The same; a pinned game that nobody plays stands first too.
std::vector<ActivelyPlayedGame> getSortedGamesPlusEmptyPinned(const PlaceId& pinnedRootPlaceId,
                                                              const std::vector<Shared<User>>& inGameParticipants);

}  // namespace chat
