#include "app/game_details/thunks.h"

#include "common/games/gameThunks.h"
#include "common/games/slices.h"

namespace app {

namespace {

Promise<Done> fetchGameDetails(Session& session, UniverseId universeId) {
  using namespace thunks;
  const auto details = ApiFetchGameDetails(session, universeId);
  for (const auto* const fetch :
       {&FetchGamePlayabilityAndProductInfo, &ApiFetchGameMedia, &FetchGameVotes, &GameFavorites, &GameFollowings,
        &GameSocialLinks, &GamePasses, &GameBadges, &RecommendedGames}) {
    (void)(*fetch)(session, universeId);
  }
  const bool canVote = session.state()[slices::UserGameVotes].get(universeId).canVote;
  if (!canVote) (void)FetchUserGameVotes(session, universeId);  // they may have played since, with a friend
  co_return co_await details;
}

}  // namespace

const Fetch<Done(Session&, UniverseId)> thunks::FetchGameDetailsPageData{"GameDetailsPageData", fetchGameDetails};

}  // namespace app
