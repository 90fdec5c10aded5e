#include "chat/playing_together/playedGames.h"

#include <algorithm>

#include "chat/records/Conversation.h"
#include "chat/sync/slices.h"
#include "common/account/slices.h"
#include "common/users/slices.h"
#include "packages/kelta/State.h"

namespace chat {

namespace {

bool isPlaying(const User& user) {
  return user.presence == PresenceType::IN_GAME && user.rootPlaceId && isPublished(*user.rootPlaceId);
}

double lastOnline(const Shared<User>& user) { return user->lastOnline.value_or(0); }

bool comesFirst(const PlayedGame& a, const PlayedGame& b) {
  if (a.isPinned != b.isPinned) return a.isPinned;
  if (a.players.size() != b.players.size()) return a.players.size() > b.players.size();
  return lastOnline(a.players.front()) > lastOnline(b.players.front());
}

}  // namespace

PlayedGames playedGames(const kelta::State& state, const Conversation& conversation) {
  PlayedGames games;
  for (const UserId& id : conversation.participants) {
    const Shared<User> user = id == state[slices::LocalUserId] ? nullptr : state[slices::Users].get(id);
    if (!user || !isPlaying(*user)) continue;
    const PlaceId& placeId = *user->rootPlaceId;
    auto game = std::ranges::find(games, placeId, &PlayedGame::placeId);
    if (game == games.end())
      game = games.insert(game, {.placeId = placeId, .isPinned = placeId == conversation.pinnedGame.rootPlaceId});
    game->players.push_back(user);
  }
  for (PlayedGame& game : games) std::ranges::stable_sort(game.players, std::ranges::greater(), lastOnline);
  std::ranges::stable_sort(games, comesFirst);
  return games;
}

PlayedGames offeredGames(const kelta::State& state, const Conversation& conversation) {
  PlayedGames games = playedGames(state, conversation);
  const PlaceId &pinned = conversation.pinnedGame.rootPlaceId,
                &recent = state[slices::MostRecentlyPlayedGames].playableGamePlaceId;
  if (!pinned.empty() && (games.empty() || !games.front().isPinned)) {
    games.insert(games.begin(), {.placeId = pinned, .isPinned = true});
  } else if (games.empty() && !recent.empty()) {
    games.push_back({.placeId = recent});
  }
  return games;
}

}  // namespace chat
