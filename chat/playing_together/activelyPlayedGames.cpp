#include "chat/playing_together/activelyPlayedGames.h"

#include <algorithm>
#include <tuple>

#include "base/Sorted.h"

namespace chat {

namespace {

bool wasSeenLater(const Shared<User>& a, const Shared<User>& b) {
  return a->lastOnline.value_or(0) > b->lastOnline.value_or(0);
}

bool comesBefore(const ActivelyPlayedGame& a, const ActivelyPlayedGame& b) {
  const auto rank = [](const ActivelyPlayedGame& game) {
    return std::tuple(game.isPinned, game.friends.size(), game.friends.front()->lastOnline.value_or(0));
  };
  return rank(a) > rank(b);
}

}  // namespace

std::vector<ActivelyPlayedGame> getSortedGames(const PlaceId& pinnedRootPlaceId,
                                               const std::vector<Shared<User>>& inGameParticipants) {
  std::vector<ActivelyPlayedGame> games;
  for (const Shared<User>& user : sorted(inGameParticipants, wasSeenLater)) {
    const PlaceId placeId = user->rootPlaceId.value_or("");
    if (!isPublished(placeId)) continue;
    auto game = std::ranges::find(games, placeId, &ActivelyPlayedGame::placeId);
    if (game == games.end()) game = games.insert(game, {.placeId = placeId, .isPinned = placeId == pinnedRootPlaceId});
    game->friends.push_back(user);
  }
  return sorted(std::move(games), comesBefore);
}

std::vector<ActivelyPlayedGame> getSortedGamesPlusEmptyPinned(const PlaceId& pinnedRootPlaceId,
                                                              const std::vector<Shared<User>>& inGameParticipants) {
  std::vector<ActivelyPlayedGame> games = getSortedGames(pinnedRootPlaceId, inGameParticipants);
  if (!pinnedRootPlaceId.empty() && (games.empty() || !games.front().isPinned))
    games.insert(games.begin(), {.placeId = pinnedRootPlaceId, .isPinned = true});
  return games;
}

}  // namespace chat
