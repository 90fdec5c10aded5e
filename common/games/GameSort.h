#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "common/Ids.h"

class Json;

// A list of games that the service puts together, such as "Popular".
struct GameSort {
  std::string token = {}, name = {}, displayName = {};
  std::string displayIcon = {};  // an image's name
  bool timeOptionsAvailable = false, genreOptionsAvailable = false, isDefaultSort = false;
  int numberOfRows = 0;
  // For the request of the sort's games, as the service gave them.
  std::string contextUniverseId = {}, contextCountryRegionId = {}, gameSetTargetId = {};
  bool operator==(const GameSort&) const = default;

  static GameSort fromJsonData(const Json& json);
};

struct GameSortEntry {  // one game of a sort or of a search
  UniverseId universeId = {};
  PlaceId placeId = {};
  bool isSponsored = false;
  std::string adId = {};  // goes back to the service as it came
  std::int64_t playerCount = 0;
  bool operator==(const GameSortEntry&) const = default;

  static GameSortEntry fromJsonData(const Json& json);  // throws without ids
};

struct GameSortContents {  // what the app holds of a sort
  std::vector<GameSortEntry> entries = {};
  int rowsRequested = 0;  // so far; the entries can be fewer
  bool hasMoreRows = false;
  std::int64_t nextPageExclusiveStartId = 0;
  bool operator==(const GameSortContents&) const = default;
};
