#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Shared.h"
#include "common/games/PlaceInfoModel.h"

namespace actions {

struct ReceivedPlacesInfos {  // for the places by game
  static constexpr std::string_view type = "ReceivedPlacesInfos";
  std::vector<Shared<PlaceInfoModel>> placesInfos;
};
struct ReceivedMultiplePlaceInfos {  // for the chat's, by place
  static constexpr std::string_view type = "ReceivedMultiplePlaceInfos";
  std::vector<Shared<PlaceInfoModel>> placeInfos;
};
struct SetGameUserIsPlaying {
  static constexpr std::string_view type = "SetGameUserIsPlaying";
  UserId userId;
  UniverseId universeId;
};

}  // namespace actions
