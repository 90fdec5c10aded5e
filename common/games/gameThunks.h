#pragma once

#include "common/games/GameStates.h"
#include "common/http/Fetch.h"

namespace thunks {

// What the site tells the user of one game, each into a slice of its own.
using GameFetch = Fetch<Done(Session&, UniverseId)>;
extern const GameFetch ApiFetchGameDetails, ApiFetchGameMedia, GameSocialLinks, GamePasses, GameBadges,
    RecommendedGames;
extern const GameFetch ApiFetchPlayabilityStatus, FetchGamePlayabilityAndProductInfo;
extern const GameFetch FetchGameVotes, FetchUserGameVotes, GameFavorites, GameFollowings;

// What the user tells the site of a game. A vote counts once the site has taken it, the others at once. A toast tells
// of a failure.
extern const Fetch<Done(Session&, UniverseId, VoteStatus)> PatchUserVotes;
void GamePostFavorite(Session& session, const UniverseId& universeId, bool isFavorited);
void SendGameFollow(Session& session, const UniverseId& universeId, bool isFollowed);

}  // namespace thunks
