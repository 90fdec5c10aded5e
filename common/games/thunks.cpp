#include "common/games/thunks.h"

#include <algorithm>
#include <set>

#include "common/configuration/Features.h"
#include "common/games/actions.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/http/RetryPause.h"
#include "common/thumbnails/slices.h"
#include "common/thumbnails/thunks.h"
#include "engine/Engine.h"
#include "engine/Local.h"
#include "packages/kelta/Store.h"

namespace {

// Of all that lists and friends have told of.
std::vector<UniverseId> gamesWithoutIcon(const kelta::State& state) {
  const auto icons = state[slices::GameIcons];
  std::set<UniverseId> ids;
  const auto add = [&](const auto& games) {
    for (const auto& [id, game] : games) {
      if (!icons.contains(id)) ids.insert(id);
    }
  };
  add(state[slices::Games]);
  add(state[slices::UniversePlaceInfos]);
  return {ids.begin(), ids.end()};
}

struct MissingIcons {
  Busy asked;
};

// A bad minute at the site shall not leave games grey for the whole evening. One loop asks for all that are.
Promise<Done> fetchIcons(kelta::Store& store, const Networking& networking, std::vector<UniverseId> ids) {
  constexpr double FIRST_PAUSE = 4, LONGEST_PAUSE = 64;  // in seconds; one game may never get its icon
  co_await thunks::ApiFetchGameIcons(store, networking, std::move(ids));
  const auto turn = engine::local<MissingIcons>().asked.enter();
  for (double pause = FIRST_PAUSE; turn; pause = std::min(2 * pause, LONGEST_PAUSE)) {
    if (gamesWithoutIcon(store.state()).empty()) break;
    co_await RetryPause(pause);
    co_await thunks::ApiFetchGameIcons(store, networking, gamesWithoutIcon(store.state()));
  }
  co_return Done{};
}

}  // namespace

Promise<PlaceInfoList> thunks::ApiFetchGamesDataByPlaceIds(kelta::Store& store, const Networking& networking,
                                                           std::vector<PlaceId> placeIds) {
  if (placeIds.empty()) co_return PlaceInfoList();
  const PlaceInfoList places = co_await requests::GamesMultigetPlaceDetails(networking, placeIds);

  const bool hasIcons = flags::UseNewThumbnailsAPI();
  const kelta::State before = store.state();
  std::vector<UniverseId> universeIds;
  std::vector<std::string> imageTokens;
  for (const auto& place : places) {
    const Shared<PlaceInfoModel> known = before[slices::UniversePlaceInfos].get(place->universeId);
    if (hasIcons) {
      universeIds.push_back(place->universeId);
    } else if (!known || known->imageToken != place->imageToken) {
      imageTokens.push_back(place->imageToken);
    }
  }
  store.dispatch(actions::ReceivedPlacesInfos{places});
  if (!universeIds.empty()) (void)fetchIcons(store, networking, std::move(universeIds));
  if (!imageTokens.empty()) (void)ApiFetchGameThumbnails(store, networking, std::move(imageTokens));
  co_return places;
}

Promise<PlaceInfoList> thunks::ApiFetchPlaceInfos(kelta::Store& store, const Networking& networking,
                                                  std::vector<PlaceId> placeIds) {
  const PlaceInfoList places = co_await requests::GamesMultigetPlaceDetails(networking, placeIds);
  store.dispatch(actions::ReceivedMultiplePlaceInfos{places});
  co_return places;
}

namespace {

constexpr double TOKENS_LAST = 600;  // in seconds

Promise<Done> all(std::vector<Promise<Done>> fetches) {  // one that fails does not cut the others short
  for (const Promise<Done>& fetch : fetches) co_await fetch.outcome();
  for (const Promise<Done>& fetch : fetches) co_await fetch;
  co_return Done{};
}

Promise<Done> fetchSortTokens(Session& session, Constants::GameSortGroups sortCategory) {
  const std::vector<GameSort> sorts = co_await requests::GamesGetSorts(session.networking, sortCategory);
  std::vector<std::string> names;
  for (const GameSort& sort : sorts) names.push_back(sort.name);
  session.dispatch(actions::AddGameSorts{sorts});
  session.dispatch(actions::SetGameSortsInGroup{sortCategory, std::move(names)});
  session.dispatch(actions::SetNextTokenRefreshTime{sortCategory, engine::current().now() + TOKENS_LAST});
  co_return Done{};
}

Shared<GameSortContents> contentsOf(const Session& session, const std::string& sortName) {
  return session.state()[slices::GameSortsContents].get(sortName);
}

Promise<GameSortContents> withNextRows(Session& session, std::string sortName, GameSortContents contents, int maxRows) {
  const GameSort sort = session.state()[slices::GameSorts].get(sortName);
  if (sort.name.empty()) throw Failure("There is no sort " + sortName);
  const GamesList list =
      co_await requests::GamesGetList(session.networking, {.sortToken = sort.token,
                                                           .startRows = contents.rowsRequested,
                                                           .maxRows = maxRows,
                                                           .exclusiveStartId = contents.nextPageExclusiveStartId,
                                                           .contextCountryRegionId = sort.contextCountryRegionId,
                                                           .contextUniverseId = sort.contextUniverseId});
  storeGames(session.store, session.networking, list.games);
  contents.entries.insert(contents.entries.end(), list.entries.begin(), list.entries.end());
  contents.rowsRequested += maxRows;
  contents.hasMoreRows = list.hasMoreRows;
  contents.nextPageExclusiveStartId = list.nextPageExclusiveStartId;
  co_return contents;
}

// As many as are there: whoever has scrolled far finds their place again.
Promise<Done> fetchGames(Session& session, std::string sortName) {
  if (contentsOf(session, sortName)) return thunks::RenewGamesInSort(session, std::move(sortName));
  return thunks::ApiFetchGamesInSort(session, std::move(sortName), false, Constants::DEFAULT_GAME_FETCH_COUNT);
}

}  // namespace

const Fetch<Done(Session&, Constants::GameSortGroups)> thunks::ApiFetchSortTokens{"SortTokens", fetchSortTokens};
const Fetch<Done(Session&, std::string)> thunks::ApiFetchGamesData{"GamesInSort", fetchGames};

Promise<Done> thunks::RefreshExpiringSortTokens(Session& session,
                                                std::vector<Constants::GameSortGroups> sortCategories) {
  const kelta::State state = session.state();
  std::vector<Promise<Done>> fetches;
  for (const Constants::GameSortGroups category : sortCategories) {
    const bool isExpired = state[slices::NextTokenRefreshTime].get(category) <= engine::current().now();
    if (isExpired) fetches.push_back(ApiFetchSortTokens(session, category));
  }
  co_return co_await all(std::move(fetches));
}

Promise<Done> thunks::ApiFetchGamesInSort(Session& session, std::string sortName, bool isAppending, int maxRows) {
  const Shared<GameSortContents> before = isAppending ? contentsOf(session, sortName) : nullptr;
  if (before && !before->hasMoreRows) co_return Done{};
  GameSortContents contents = co_await withNextRows(session, sortName, before ? *before : GameSortContents(), maxRows);
  if (isAppending && contentsOf(session, sortName) != before)  // it has begun anew meanwhile: other rows follow now
    co_return co_await ApiFetchGamesInSort(session, std::move(sortName), true, maxRows);
  session.dispatch(actions::AddGameSortContents{sortName, share(std::move(contents))});
  co_return Done{};
}

Promise<Done> thunks::RenewGamesInSort(Session& session, std::string sortName) {
  while (const Shared<GameSortContents> before = contentsOf(session, sortName)) {
    GameSortContents contents;
    do {  // in pages: a service may give no more at once
      const int missing = before->rowsRequested - contents.rowsRequested;
      contents = co_await withNextRows(session, sortName, std::move(contents),
                                       std::min(missing, Constants::DEFAULT_GAME_FETCH_COUNT));
    } while (contents.hasMoreRows && contents.rowsRequested < before->rowsRequested);
    if (contentsOf(session, sortName) != before) continue;  // somebody has scrolled on: it has more rows by now
    session.dispatch(actions::AddGameSortContents{sortName, share(std::move(contents))});
    break;
  }
  co_return Done{};
}

Promise<Done> thunks::RefreshGameSorts(Session& session, std::vector<Constants::GameSortGroups> groups,
                                       std::string sortName) {
  std::vector<Promise<Done>> fetches;
  for (const Constants::GameSortGroups group : groups) fetches.push_back(ApiFetchSortTokens(session, group));
  co_await all(std::exchange(fetches, {}));
  if (!sortName.empty()) co_return co_await ApiFetchGamesData(session, sortName);
  const kelta::State state = session.state();
  for (const Constants::GameSortGroups group : groups) {
    for (const std::string& name : state[slices::GameSortGroups].get(group))
      fetches.push_back(ApiFetchGamesData(session, name));
  }
  co_return co_await all(std::move(fetches));
}

void storeGames(kelta::Store& store, const Networking& networking, const std::vector<Game>& games) {
  immo::Map<UniverseId, Shared<Game>> byId;
  std::vector<UniverseId> ids;
  std::vector<std::string> tokens;  // of the older pictures that are not there yet
  const kelta::State state = store.state();
  for (const Game& game : games) {
    byId = byId.set(game.universeId, share(game));
    ids.push_back(game.universeId);
    if (!game.imageToken.empty() && !state[slices::GameThumbnails].contains(game.universeId))
      tokens.push_back(game.imageToken);
  }
  if (ids.empty()) return;
  store.dispatch(actions::AddGames{std::move(byId)});
  if (flags::UseNewThumbnailsAPI()) {
    (void)fetchIcons(store, networking, std::move(ids));
  } else {
    (void)thunks::ApiFetchGameThumbnails(store, networking, std::move(tokens));
  }
}
