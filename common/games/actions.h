#pragma once

#include <string>
#include <string_view>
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

namespace actions {

struct ReceivedPlacesInfos {  // for the places by game
  static constexpr std::string_view type = "ReceivedPlacesInfos";
  std::vector<Shared<PlaceInfoModel>> placesInfos;
};
struct ReceivedMultiplePlaceInfos {  // for the chat's, by place
  static constexpr std::string_view type = "ReceivedMultiplePlaceInfos";
  std::vector<Shared<PlaceInfoModel>> placeInfos;
};

struct AddGames {
  static constexpr std::string_view type = "AddGames";
  immo::Map<UniverseId, Shared<Game>> games;
};
struct AddGameSorts {
  static constexpr std::string_view type = "AddGameSorts";
  std::vector<GameSort> sorts;
};
struct SetGameSortsInGroup {  // the names of its sorts, in the order in which they are shown
  static constexpr std::string_view type = "SetGameSortsInGroup";
  Constants::GameSortGroups groupId = Constants::GameSortGroups::Games;
  std::vector<std::string> sorts = {};
};
struct AddGameSortContents {
  static constexpr std::string_view type = "AddGameSortContents";
  std::string sort;
  Shared<GameSortContents> gameSortContents;
};
struct AddGameDetails {
  static constexpr std::string_view type = "AddGameDetails";
  immo::Map<UniverseId, Shared<GameDetail>> gameDetails;
};
struct SetGameSocialLinks {
  static constexpr std::string_view type = "SetGameSocialLinks";
  UniverseId universeId;
  std::vector<GameSocialLink> socialLinks;
};
struct SetGameFollowingStatus {
  static constexpr std::string_view type = "SetGameFollowingStatus";
  UniverseId universeId;
  bool canFollow = false;
  bool isFollowed = false;
};
struct SetGameFollow {
  static constexpr std::string_view type = "SetGameFollow";
  UniverseId universeId;
  bool isFollowed = false;
};
struct SetGamePasses {
  static constexpr std::string_view type = "SetGamePasses";
  UniverseId universeId;
  Shared<Json> passes;
};
struct SetGameBadges {
  static constexpr std::string_view type = "SetGameBadges";
  UniverseId universeId;
  Shared<Json> badges;
};
struct SetFeaturedGame {
  static constexpr std::string_view type = "SetFeaturedGame";
  UniverseId universeId;
  bool isFeatured = false;
};
struct SetGameVotes {
  static constexpr std::string_view type = "SetGameVotes";
  UniverseId universeId;
  GameVotes votes;
};
struct SetUserGameVotes {
  static constexpr std::string_view type = "SetUserGameVotes";
  UniverseId universeId;
  UserGameVote vote;
};
struct ClearUserGameVotes {  // so that the vote is asked for again
  static constexpr std::string_view type = "ClearUserGameVotes";
  UniverseId universeId;
};
struct SetGameFavorite {
  static constexpr std::string_view type = "SetGameFavorite";
  UniverseId universeId;
  bool isFavorited = false;
};
struct SetGamesProductInfo {
  static constexpr std::string_view type = "SetGamesProductInfo";
  immo::Map<UniverseId, GameProductInfo> gamesProductInfo;
};
struct SetNextTokenRefreshTime {
  static constexpr std::string_view type = "SetNextTokenRefreshTime";
  Constants::GameSortGroups sortCategory = Constants::GameSortGroups::Games;
  double nextRefreshTime = 0;
};
struct SetRecommendedGameEntries {
  static constexpr std::string_view type = "SetRecommendedGameEntries";
  UniverseId universeId;
  std::vector<GameSortEntry> entries;
};
struct UpdateGameMedia {
  static constexpr std::string_view type = "UpdateGameMedia";
  UniverseId universeId;
  std::vector<GameMediaEntry> entries;
};
struct SetGameDetailsPeekViewState {
  static constexpr std::string_view type = "SetGameDetailsPeekViewState";
  PeekViewState viewState = PeekViewState::Hidden;
};
struct SetPlayabilityStatus {
  static constexpr std::string_view type = "SetPlayabilityStatus";
  immo::Map<UniverseId, GamePlayability> playabilityStatus;
};
struct SetSponsoredEvents {
  static constexpr std::string_view type = "SetSponsoredEvents";
  std::vector<SponsoredEvent> sponsoredEvents;
};

}  // namespace actions
