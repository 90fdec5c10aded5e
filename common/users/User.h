#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/Enumeration.h"
#include "common/Ids.h"
#include "common/thumbnails/ThumbnailRequest.h"

class Localization;

ENUMERATION(PresenceType, OFFLINE, ONLINE, IN_GAME, IN_FORGEWELL);  // the last: in the authoring tool
// The presence service's numbers; nothing for others.
std::optional<PresenceType> WebPresenceMap(std::int64_t userPresenceType);

// What is known of a person. An update is one too: it holds only what it sets.
struct User {
  using Thumbnails = std::map<AvatarThumbnailTypes, std::map<std::string, std::string>>;  // addresses by kind and size

  UserId id = {};
  std::string name = {};
  std::optional<bool> isFriend = {};
  std::optional<PresenceType> presence = {};
  std::optional<std::string> lastLocation = {};  // where the person is, in words
  // Only good while in a game.
  std::optional<UniverseId> universeId = {};
  std::optional<PlaceId> placeId = {}, rootPlaceId = {};
  std::optional<std::string> gameInstanceId = {};
  std::optional<int> membership = {};
  bool isPremium() const { return membership == 4; }
  std::optional<double> lastOnline = {};  // Unix time; 0: the service did not say
  Thumbnails thumbnails = {};
  bool operator==(const User&) const = default;

  static User fromData(UserId id, std::string name, bool isFriend);                 // the local user is online
  std::string thumbnail(AvatarThumbnailTypes type, const std::string& size) const;  // "" for none
};

User merge(User base, const User& update);  // what the update leaves out stays

std::string userPresenceToText(const Localization& localization, const User& user);
