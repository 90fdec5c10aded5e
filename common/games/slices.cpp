#include "common/games/slices.h"

#include "common/games/actions.h"
#include "packages/kelta/handlers.h"

using kelta::put, kelta::putEntries, kelta::putEntry;

namespace {

// What is heard of a game later holds for its places, too: friends in one that was just paid for can be joined.
template <class Id>
PlaceInfoMap<Id> withPlayability(PlaceInfoMap<Id> places, const actions::SetPlayabilityStatus& action) {
  for (const auto& [id, place] : immo::Map(places)) {
    const GamePlayability* const now = action.playabilityStatus.find(place->universeId);
    if (!now || place->isPlayable == now->isPlayable) continue;
    PlaceInfoModel changed = *place;
    changed.isPlayable = now->isPlayable;
    changed.reasonProhibited = now->playabilityStatus;
    places = places.set(id, share(std::move(changed)));
  }
  return places;
}

}  // namespace

const kelta::Slice<ByUniverse<Shared<Game>>> slices::Games{"Games", {}, putEntries(&actions::AddGames::games)};
const kelta::Slice<ByUniverse<Shared<GameDetail>>> slices::GameDetails{
    "GameDetails", {}, putEntries(&actions::AddGameDetails::gameDetails)};
const kelta::Slice<ByUniverse<std::vector<GameMediaEntry>>> slices::GameMedia{
    "GameMedia", {}, putEntry(&actions::UpdateGameMedia::universeId, &actions::UpdateGameMedia::entries)};
const kelta::Slice<ByUniverse<std::vector<GameSocialLink>>> slices::GameSocialLinks{
    "GameSocialLinks",
    {},
    putEntry(&actions::SetGameSocialLinks::universeId, &actions::SetGameSocialLinks::socialLinks)};
const kelta::Slice<ByUniverse<std::vector<GameSortEntry>>> slices::RecommendedGameEntries{
    "RecommendedGameEntries",
    {},
    putEntry(&actions::SetRecommendedGameEntries::universeId, &actions::SetRecommendedGameEntries::entries)};
const kelta::Slice<ByUniverse<GameProductInfo>> slices::GamesProductInfo{
    "GamesProductInfo", {}, putEntries(&actions::SetGamesProductInfo::gamesProductInfo)};
const kelta::Slice<ByUniverse<GamePlayability>> slices::PlayabilityStatus{
    "PlayabilityStatus", {}, putEntries(&actions::SetPlayabilityStatus::playabilityStatus)};
const kelta::Slice<ByUniverse<Shared<Json>>> slices::GamePasses{
    "GamePasses", {}, putEntry(&actions::SetGamePasses::universeId, &actions::SetGamePasses::passes)};
const kelta::Slice<ByUniverse<Shared<Json>>> slices::GameBadges{
    "GameBadges", {}, putEntry(&actions::SetGameBadges::universeId, &actions::SetGameBadges::badges)};

const kelta::Slice<ByUniverse<GameVotes>> slices::GameVotes{
    "GameVotes", {}, putEntry(&actions::SetGameVotes::universeId, &actions::SetGameVotes::votes)};
const kelta::Slice<ByUniverse<UserGameVote>> slices::UserGameVotes{
    "UserGameVotes",
    {},
    putEntry(&actions::SetUserGameVotes::universeId, &actions::SetUserGameVotes::vote),
    [](const ByUniverse<UserGameVote>& votes, const actions::ClearUserGameVotes& action) {
      return votes.contains(action.universeId) ? votes.erase(action.universeId) : votes;
    }};
const kelta::Slice<ByUniverse<GameFollowing>> slices::GameFollowings{
    "GameFollowings",
    {},
    [](const ByUniverse<GameFollowing>& followings, const actions::SetGameFollowingStatus& action) {
      return followings.set(action.universeId, {action.canFollow, action.isFollowed});
    },
    [](const ByUniverse<GameFollowing>& followings, const actions::SetGameFollow& action) {
      return followings.set(action.universeId, {followings.get(action.universeId).canFollow, action.isFollowed});
    }};
const kelta::Slice<ByUniverse<bool>> slices::GameFavorites{
    "GameFavorites", {}, putEntry(&actions::SetGameFavorite::universeId, &actions::SetGameFavorite::isFavorited)};
const kelta::Slice<ByUniverse<bool>> slices::FeaturedGames{
    "FeaturedGames", {}, putEntry(&actions::SetFeaturedGame::universeId, &actions::SetFeaturedGame::isFeatured)};

const kelta::Slice<immo::Map<std::string, GameSort>> slices::GameSorts{
    "GameSorts", {}, [](immo::Map<std::string, GameSort> sorts, const actions::AddGameSorts& action) {
      for (const GameSort& sort : action.sorts) sorts = sorts.set(sort.name, sort);
      return sorts;
    }};
const kelta::Slice<immo::Map<Constants::GameSortGroups, std::vector<std::string>>> slices::GameSortGroups{
    "GameSortGroups", {}, putEntry(&actions::SetGameSortsInGroup::groupId, &actions::SetGameSortsInGroup::sorts)};
const kelta::Slice<immo::Map<std::string, Shared<GameSortContents>>> slices::GameSortsContents{
    "GameSortsContents",
    {},
    putEntry(&actions::AddGameSortContents::sort, &actions::AddGameSortContents::gameSortContents)};
const kelta::Slice<immo::Map<Constants::GameSortGroups, double>> slices::NextTokenRefreshTime{
    "NextTokenRefreshTime",
    {},
    putEntry(&actions::SetNextTokenRefreshTime::sortCategory, &actions::SetNextTokenRefreshTime::nextRefreshTime)};

const kelta::Slice<std::optional<PeekViewState>> slices::GameDetailsPeekView{
    "GameDetailsPeekView",
    {},
    [](const std::optional<PeekViewState>&, const actions::SetGameDetailsPeekViewState& action) {
      return std::optional(action.viewState);
    }};
const kelta::Slice<std::vector<SponsoredEvent>> slices::SponsoredEvents{
    "SponsoredEvents", {}, put(&actions::SetSponsoredEvents::sponsoredEvents)};

const kelta::Slice<PlaceInfoMap<UniverseId>> slices::UniversePlaceInfos{
    "UniversePlaceInfos",
    {},
    [](PlaceInfoMap<UniverseId> places, const actions::ReceivedPlacesInfos& action) {
      for (const auto& place : action.placesInfos) places = places.set(place->universeId, place);
      return places;
    },
    withPlayability<UniverseId>};

const kelta::Slice<PlaceInfoMap<PlaceId>> slices::PlaceInfos{
    "PlaceInfos",
    {},
    [](PlaceInfoMap<PlaceId> places, const actions::ReceivedMultiplePlaceInfos& action) {
      for (const auto& place : action.placeInfos) places = places.set(place->placeId, place);
      return places;
    },
    withPlayability<PlaceId>};
