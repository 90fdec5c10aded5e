#include "common/games/thunks.h"

#include "common/configuration/Experiments.h"
#include "common/games/actions.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/thumbnails/thunks.h"
#include "packages/kelta/Store.h"

Promise<PlaceInfoList> thunks::ApiFetchGamesDataByPlaceIds(kelta::Store& store, const Networking& networking,
                                                           std::vector<PlaceId> placeIds) {
  if (placeIds.empty()) co_return PlaceInfoList();
  const PlaceInfoList places = co_await requests::GamesMultigetPlaceDetails(networking, placeIds);

  const bool hasIcons = UseNewThumbnailsAPI();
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
  if (!universeIds.empty()) (void)ApiFetchGameIcons(store, networking, std::move(universeIds));
  if (!imageTokens.empty()) (void)ApiFetchGameThumbnails(store, networking, std::move(imageTokens));
  co_return places;
}

Promise<PlaceInfoList> thunks::ApiFetchPlaceInfos(kelta::Store& store, const Networking& networking,
                                                  std::vector<PlaceId> placeIds) {
  const PlaceInfoList places = co_await requests::GamesMultigetPlaceDetails(networking, placeIds);
  store.dispatch(actions::ReceivedMultiplePlaceInfos{places});
  co_return places;
}
