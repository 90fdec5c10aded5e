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

Promise<Done> fetchPage(Session& session, std::string searchUuid, Shared<SearchInGames> before) {
  constexpr int COUNT = Constants::DEFAULT_GAME_FETCH_COUNT;
  const SearchParameters parameters = session.state()[slices::SearchesParameters].get(searchUuid);
  const int rows = before ? before->rowsRequested : 0;
  GamesList list = co_await requests::GamesGetList(session.networking,
                                                   {.keyword = parameters.searchKeyword,
                                                    .isKeywordSuggestionEnabled = parameters.isKeywordSuggestionEnabled,
                                                    .startRows = rows,
                                                    .maxRows = COUNT});
  const kelta::State state = session.state();
  if (state[slices::SearchesInGamesStatus].get(searchUuid) == SearchStatus::Removed) co_return Done{};
  if (before && state[slices::SearchesInGames].get(searchUuid) != before) co_return Done{};  // it has begun anew
  storeGames(session.store, session.networking, list.games);
  if (flags::GetFFlagUniAppGamesAPISetFeaturedGame()) feature(session.store, list.featuredSearchUniverseId);
  if (!before) session.dispatch(actions::RemoveSearchInGames{searchUuid});
  session.dispatch(actions::AppendSearchInGames{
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

Promise<Done> fetchSearch(Session& session, std::string searchUuid) {
  return fetchPage(session, std::move(searchUuid), nullptr);
}

}  // namespace

const Fetch<Done(Session&, std::string)> thunks::ApiFetchSearchInGames{"SearchInGames", fetchSearch};

Promise<Done> thunks::ApiFetchMoreOfSearchInGames(Session& session, std::string searchUuid) {
  const Shared<SearchInGames> found = session.state()[slices::SearchesInGames].get(searchUuid);
  return fetchPage(session, std::move(searchUuid), found);
}

Promise<Done> thunks::ApiFetchGameSearchUITreatment(Session& session, std::string keyword) {
  feature(session.store, co_await requests::GameSearchGetUITreatmentByKeyword(session.networking, keyword));
  co_return Done{};
}
