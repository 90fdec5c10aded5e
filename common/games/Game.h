#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/Ids.h"

class Json;

// What the services tell of a game. Each `fromJsonData` throws for a reply without the ids that the record needs.

struct Game {  // as sorts and searches list it
  UniverseId universeId = {};
  PlaceId placeId = {};
  std::string creatorId = {}, creatorName = {}, creatorType = {};  // the last: "User" or "Group"
  std::string imageToken = {}, name = {};
  std::int64_t totalUpVotes = 0, totalDownVotes = 0;
  std::optional<double> price = {};
  bool operator==(const Game&) const = default;

  static Game fromJsonData(const Json& json);
};

struct GameCreator {
  std::string id = {}, name = {}, type = {};
  bool operator==(const GameCreator&) const = default;
};

struct GameDetail {
  UniverseId id = {};
  PlaceId rootPlaceId = {};
  std::string name = {}, description = {};
  GameCreator creator = {};
  std::optional<double> price = {};
  bool isExperimental = false;
  std::vector<std::string> allowedGearGenres = {}, allowedGearCategories = {};
  std::int64_t playing = 0, visits = 0, maxPlayers = 0;
  std::string created = {}, updated = {};  // ISO 8601
  bool forgewellAccessToApisAllowed = false;
  std::string universeAvatarType = {}, genre = {};
  bool operator==(const GameDetail&) const = default;

  static GameDetail fromJsonData(const Json& json);
};

struct GameProductInfo {  // access that is paid for
  UniverseId universeId = {};
  bool isForSale = false;
  std::int64_t productId = 0;
  double price = 0;  // in Tokka
  std::int64_t sellerId = 0;
  bool operator==(const GameProductInfo&) const = default;

  static GameProductInfo fromJsonData(const Json& json);
};

struct GamePlayability {
  UniverseId universeId = {};
  bool isPlayable = false;
  std::string playabilityStatus = {};  // mostly a name of PlayabilityStatus
  bool operator==(const GamePlayability&) const = default;

  static GamePlayability fromJsonData(const Json& json);
};

struct GameVotes {
  std::int64_t upVotes = 0, downVotes = 0;
  bool operator==(const GameVotes&) const = default;
};

struct UserGameVote {
  bool canVote = false;
  std::string userVote = {}, reasonForNotVoteable = {};  // names of VoteStatus and ReasonForNotVoteable
  bool operator==(const UserGameVote&) const = default;
};

struct GameFollowing {
  std::optional<bool> canFollow = {};  // nothing: not yet asked
  bool isFollowed = false;
  bool operator==(const GameFollowing&) const = default;
};
