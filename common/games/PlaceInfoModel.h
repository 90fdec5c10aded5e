#pragma once

#include <optional>
#include <string>

#include "common/Ids.h"

class Json;

// A place of a game, as the games service tells of it.
struct PlaceInfoModel {
  PlaceId placeId = {};
  UniverseId universeId = {};
  PlaceId universeRootPlaceId = {};  // the one to launch
  std::string name = {}, description = {}, url = {};
  std::string builder = {}, builderId = {};
  std::optional<bool> isPlayable = {};
  std::string reasonProhibited = {};
  std::optional<double> price = {};
  std::string imageToken = {};  // of the older thumbnail
  bool operator==(const PlaceInfoModel&) const = default;

  static PlaceInfoModel fromWeb(const Json& data);  // throws for a place without ids
};
