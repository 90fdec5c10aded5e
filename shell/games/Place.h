#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/Ids.h"
#include "shell/pictures/PictureId.h"

class Json;

namespace shell {

struct PlaceDetails {
  std::string description = {}, updated = {}, created = {};  // the dates as the service writes them
  int maxPlayers = 0;
  bool isFavorited = false, isExperimental = false;
  bool operator==(const PlaceDetails&) const = default;
};

struct OwnVote {                  // of the signed-in user
  std::optional<bool> vote = {};  // up or down
  bool canVote = false;
  std::string whyNot = "PlayGame";
  bool operator==(const OwnVote&) const = default;
};

struct PlaceBadge {
  std::string name = {}, description = {};
  AssetId pictureId = {};
  bool isOwned = false;
  bool operator==(const PlaceBadge&) const = default;
};

// What is fetched by itself, when a screen needs it.
enum class PlacePart : std::uint8_t { Details, Votes, Related, Images, Badges };

// A game, as the console knows it: by its place. Lists tell the first half of it.
struct Place {
  PlaceId id = {};
  UniverseId universeId = {};
  std::string name = {}, creatorName = {};
  UserId creatorId = {};
  std::string imageToken = {};  // of its icon; where there is none, `iconId` tells the picture
  AssetId iconId = {};
  std::optional<std::int64_t> playerCount = {}, upVotes = {}, downVotes = {};

  std::optional<PlaceDetails> details = {};  // nothing: not yet known, as for all of these
  std::optional<OwnVote> ownVote = {};
  std::optional<std::vector<PlaceId>> related = {};
  std::optional<std::vector<AssetId>> images = {};
  std::optional<std::vector<PlaceBadge>> badges = {};  // the user's own first
  std::array<std::optional<double>, 5> times = {};     // by part: when it came
  std::optional<double>& timeOf(PlacePart part) { return times.at(static_cast<std::size_t>(part)); }
  bool isFresh(PlacePart part) const;  // nobody needs to ask again
  PictureId icon() const;
  bool operator==(const Place&) const = default;

  // As sorts list it, as the site's older lists do, and as a game that is like another. They throw without a place id.
  static Place ofSort(const Json& json);
  static Place ofOlderList(const Json& json);
  static Place ofRelated(const Json& json);
};

}  // namespace shell
