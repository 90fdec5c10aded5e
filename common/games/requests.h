#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "common/games/Game.h"
#include "common/games/GameMedia.h"
#include "common/games/GameSort.h"
#include "common/games/GameSorts.h"
#include "common/games/GameStates.h"
#include "common/games/PlaceInfoModel.h"

class Networking;

using PlaceInfoList = std::vector<Shared<PlaceInfoModel>>;

struct GameFilter {  // what a sort can be narrowed down by
  std::string token, name;
};

struct GamesListQuery {  // what is left empty is not asked for
  std::string sortToken = {}, keyword = {};
  std::string gameFilter = {}, timeFilter = {}, genreFilter = {};  // tokens
  bool isKeywordSuggestionEnabled = false;
  int startRows = 0, maxRows = Constants::DEFAULT_GAME_FETCH_COUNT;
  std::int64_t exclusiveStartId = 0;
  std::string sortOrder = {};
  std::string contextCountryRegionId = {}, contextUniverseId = {};
};

struct GamesList {  // a page of a sort or of a search
  std::vector<Game> games;
  std::vector<GameSortEntry> entries;  // in their order
  bool hasMoreRows = false;
  std::int64_t nextPageExclusiveStartId = 0;
  std::optional<std::string> suggestedKeyword, correctedKeyword, filteredKeyword;
  std::optional<UniverseId> featuredSearchUniverseId;
};

// The services for games. An entry that lacks its ids is left out of a list.
namespace requests {

Promise<PlaceInfoList> GamesMultigetPlaceDetails(const Networking& networking, std::vector<PlaceId> placeIds);

Promise<std::vector<GameSort>> GamesGetSorts(const Networking& networking, Constants::GameSortGroups sortCategory);
Promise<std::vector<GameSort>> GamesGetAllSorts(const Networking& networking);
Promise<std::vector<GameFilter>> GamesGetAllFiltersGame(const Networking& networking);
Promise<std::vector<GameFilter>> GamesGetAllFiltersTime(const Networking& networking);
Promise<std::vector<GameFilter>> GamesGetAllFiltersGenre(const Networking& networking);
Promise<GamesList> GamesGetList(const Networking& networking, GamesListQuery query);
Promise<GamesList> GameGetRecommendedGames(const Networking& networking, UniverseId universeId, int maxRows,
                                           std::optional<std::string> paginationKey = {});
// The game that a search shall feature; nothing for most.
Promise<std::optional<UniverseId>> GameSearchGetUITreatmentByKeyword(const Networking& networking, std::string keyword);

// 1 to 100 ids at once.
Promise<std::vector<GameDetail>> GamesMultigetDetails(const Networking& networking,
                                                      std::vector<UniverseId> universeIds);
Promise<std::vector<GameProductInfo>> GamesGetProductInfo(const Networking& networking,
                                                          std::vector<UniverseId> universeIds);
Promise<std::vector<GamePlayability>> GamesMultigetPlayabilityStatus(const Networking& networking,
                                                                     std::vector<UniverseId> universeIds);

Promise<std::vector<GameMediaEntry>> GamesGetMedia(const Networking& networking, UniverseId universeId);
Promise<std::vector<GameSocialLink>> GamesGetSocialLinks(const Networking& networking, UniverseId universeId);
Promise<Shared<Json>> GamesGetPasses(const Networking& networking, UniverseId universeId);
Promise<Shared<Json>> BadgesGetBadges(const Networking& networking, UniverseId universeId);

Promise<GameVotes> GetGameVotes(const Networking& networking, UniverseId universeId);
Promise<UserGameVote> GetUserGameVotes(const Networking& networking, UniverseId universeId);
Promise<Done> GamesPatchUserVotes(const Networking& networking, UniverseId universeId, VoteStatus vote);

Promise<bool> GameGetIsFavorite(const Networking& networking, UniverseId universeId);
Promise<Done> GamePostFavorite(const Networking& networking, UniverseId universeId, bool isFavorited);
Promise<GameFollowing> FollowingsGetStatus(const Networking& networking, UserId userId, UniverseId universeId);
Promise<Done> FollowingsPostFollow(const Networking& networking, UserId userId, UniverseId universeId);
Promise<Done> FollowingsDeleteFollow(const Networking& networking, UserId userId, UniverseId universeId);

Promise<std::vector<SponsoredEvent>> GetSponsoredEvents(const Networking& networking);
Promise<Done> SponsoredGamesRecordClick(const Networking& networking, std::string sponsoredGameCode);

}  // namespace requests
