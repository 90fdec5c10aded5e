#include "app/game_details/thunks.h"

#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {

Promise<Done> fetchGameDetails(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  using namespace thunks;
  const auto details = ApiFetchGameDetails(store, networking, universeId);
  for (const auto* const fetch :
       {&FetchGamePlayabilityAndProductInfo, &ApiFetchGameMedia, &FetchGameVotes, &GameFavorites, &GameFollowings,
        &GameSocialLinks, &GamePasses, &GameBadges, &RecommendedGames}) {
    (void)(*fetch)(store, networking, universeId);
  }
  if (!store.state()[slices::UserGameVotes].contains(universeId))
    (void)FetchUserGameVotes(store, networking, universeId);
  co_return co_await details;
}

}  // namespace

const Fetch<Done(UniverseId)> thunks::FetchGameDetailsPageData{"GameDetailsPageData", fetchGameDetails};

}  // namespace app
