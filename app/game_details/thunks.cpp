#include "app/game_details/thunks.h"

#include "common/games/actions.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "packages/kelta/Store.h"

namespace app {

Promise<Done> thunks::FetchGameDetailsPageData(kelta::Store& store, const Networking& networking,
                                               UniverseId universeId) {
  const auto mark = [&](RetrievalStatus status) {
    store.dispatch(actions::SetGameDetailsPageDataStatus{universeId, status});
  };
  mark(RetrievalStatus::Fetching);
  const auto details = ApiFetchGameDetails(store, networking, universeId);
  for (const auto* const fetch :
       {&FetchGamePlayabilityAndProductInfo, &ApiFetchGameMedia, &FetchGameVotes, &GameFavorites, &GameFollowings,
        &GameSocialLinks, &GamePasses, &GameBadges, &RecommendedGames}) {
    (void)(*fetch)(store, networking, universeId);
  }
  if (!store.state()[slices::UserGameVotes].contains(universeId))
    (void)FetchUserGameVotes(store, networking, universeId);
  try {
    co_await details;
    mark(RetrievalStatus::Done);
  } catch (const Failure&) {
    mark(RetrievalStatus::Failed);
  }
  co_return Done{};
}

}  // namespace app
