#include "common/search/thunks.h"

#include "common/configuration/Features.h"
#include "common/games/actions.h"
#include "common/games/requests.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/search/actions.h"
#include "common/search/slices.h"
#include "packages/kelta/Store.h"

namespace {

void feature(kelta::Store& store, const std::optional<UniverseId>& universeId) {
  if (universeId) store.dispatch(actions::SetFeaturedGame{*universeId, true});
}

}  // namespace

Promise<Done> thunks::ApiFetchSearchInGames(kelta::Store& store, const Networking& networking, std::string searchUuid,
                                            bool isAppending) {
  constexpr int COUNT = Constants::DEFAULT_GAME_FETCH_COUNT;
  const auto stored = [&] { return store.state()[slices::SearchesInGames].get(searchUuid); };
  const auto isRemoved = [&] {
    return store.state()[slices::SearchesInGamesStatus].get(searchUuid) == SearchRetrievalStatus::Removed;
  };
  const auto mark = [&](SearchRetrievalStatus status) {
    store.dispatch(actions::SetSearchInGamesStatus{searchUuid, status});
  };
  const SearchParameters parameters = store.state()[slices::SearchesParameters].get(searchUuid);
  const Shared<SearchInGames> before = isAppending ? stored() : nullptr;
  const int rows = before ? before->rowsRequested : 0;

  mark(SearchRetrievalStatus::Fetching);
  GamesList list;
  try {
    list = co_await requests::GamesGetList(networking,
                                           {.keyword = parameters.searchKeyword,
                                            .isKeywordSuggestionEnabled = parameters.isKeywordSuggestionEnabled,
                                            .startRows = rows,
                                            .maxRows = COUNT});
  } catch (const Failure&) {
    if (!isRemoved()) mark(SearchRetrievalStatus::Failed);
    throw;
  }
  if (isRemoved()) co_return Done{};
  mark(SearchRetrievalStatus::Done);
  if (before && stored() != before) co_return Done{};  // the search has begun anew meanwhile
  storeGames(store, networking, list.games);
  if (flags::GetFFlagUniAppGamesAPISetFeaturedGame()) feature(store, list.featuredSearchUniverseId);
  if (!before) store.dispatch(actions::RemoveSearchInGames{searchUuid});
  store.dispatch(actions::AppendSearchInGames{
      searchUuid, share(SearchInGames{.keyword = parameters.searchKeyword,
                                      .entries = std::move(list.entries),
                                      .suggestedKeyword = list.suggestedKeyword,
                                      .correctedKeyword = list.correctedKeyword,
                                      .filteredKeyword = list.filteredKeyword,
                                      .rowsRequested = rows + COUNT,
                                      .hasMoreRows = list.hasMoreRows,
                                      .isKeywordSuggestionEnabled = parameters.isKeywordSuggestionEnabled})});
  co_return Done{};
}

Promise<Done> thunks::ApiFetchGameSearchUITreatment(kelta::Store& store, const Networking& networking,
                                                    std::string keyword) {
  feature(store, co_await requests::GameSearchGetUITreatmentByKeyword(networking, keyword));
  co_return Done{};
}
