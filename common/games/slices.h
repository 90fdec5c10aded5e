#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Shared.h"
#include "common/games/Game.h"
#include "common/games/GameMedia.h"
#include "common/games/GameSort.h"
#include "common/games/GameSorts.h"
#include "common/games/PeekViewState.h"
#include "common/games/PlaceInfoModel.h"
#include "common/http/PerformFetch.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

template <class Id>
using PlaceInfoMap = immo::Map<Id, Shared<PlaceInfoModel>>;

template <class T>
using ByUniverse = immo::Map<UniverseId, T>;

// What the app knows of games. A missing entry: nothing is known yet.
namespace slices {
extern const kelta::Slice<ByUniverse<Shared<Game>>> Games;
extern const kelta::Slice<ByUniverse<Shared<GameDetail>>> GameDetails;  // null for a game that the site does not know
extern const kelta::Slice<ByUniverse<std::vector<GameMediaEntry>>> GameMedia;
extern const kelta::Slice<ByUniverse<std::vector<GameSocialLink>>> GameSocialLinks;
extern const kelta::Slice<ByUniverse<std::vector<GameSortEntry>>> RecommendedGameEntries;
extern const kelta::Slice<ByUniverse<GameProductInfo>> GamesProductInfo;
extern const kelta::Slice<ByUniverse<GamePlayability>> PlayabilityStatus;
extern const kelta::Slice<ByUniverse<Shared<Json>>> GamePasses, GameBadges;  // as the service lists them

extern const kelta::Slice<ByUniverse<::GameVotes>> GameVotes;
extern const kelta::Slice<ByUniverse<UserGameVote>> UserGameVotes;
extern const kelta::Slice<ByUniverse<GameFollowing>> GameFollowings;
extern const kelta::Slice<ByUniverse<bool>> GameFavorites;
extern const kelta::Slice<ByUniverse<bool>> FeaturedGames;  // drawn as a featured tile where it comes first

extern const kelta::Slice<immo::Map<std::string, GameSort>> GameSorts;                                     // by name
extern const kelta::Slice<immo::Map<Constants::GameSortGroups, std::vector<std::string>>> GameSortGroups;  // sort names
extern const kelta::Slice<immo::Map<std::string, Shared<GameSortContents>>> GameSortsContents;
extern const kelta::Slice<immo::Map<Constants::GameSortGroups, double>> NextTokenRefreshTime;  // on the game clock

extern const kelta::Slice<std::optional<PeekViewState>> GameDetailsPeekView;  // of the sheet with a game's details
extern const kelta::Slice<std::vector<SponsoredEvent>> SponsoredEvents;

extern const kelta::Slice<PlaceInfoMap<UniverseId>> UniversePlaceInfos;
extern const kelta::Slice<PlaceInfoMap<PlaceId>> PlaceInfos;  // of the chat
}  // namespace slices
