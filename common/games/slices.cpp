#include "common/games/slices.h"

#include "common/games/actions.h"

const kelta::Slice<PlaceInfoMap<UniverseId>> slices::UniversePlaceInfos{
    "UniversePlaceInfos", {}, [](PlaceInfoMap<UniverseId> places, const actions::ReceivedPlacesInfos& action) {
      for (const auto& place : action.placesInfos) places = places.set(place->universeId, place);
      return places;
    }};

const kelta::Slice<PlaceInfoMap<PlaceId>> slices::PlaceInfos{
    "PlaceInfos", {}, [](PlaceInfoMap<PlaceId> places, const actions::ReceivedMultiplePlaceInfos& action) {
      for (const auto& place : action.placeInfos) places = places.set(place->placeId, place);
      return places;
    }};
