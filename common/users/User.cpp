#include "common/users/User.h"

#include "common/localization/Localization.h"
#include "engine/Engine.h"
#include "engine/Host.h"

std::optional<PresenceType> WebPresenceMap(std::int64_t userPresenceType) {
  if (userPresenceType < 0 || userPresenceType >= static_cast<std::int64_t>(NAMES<PresenceType>.size())) return {};
  return static_cast<PresenceType>(userPresenceType);
}

User User::fromData(UserId id, std::string name, bool isFriend) {
  const auto& localPlayer = engine::current().host().players.local.get();
  User user{.id = std::move(id), .name = std::move(name), .isFriend = isFriend};
  if (localPlayer && localPlayer->id == user.id) user.presence = PresenceType::ONLINE;
  return user;
}

std::string User::thumbnail(AvatarThumbnailTypes type, const std::string& size) const {
  const auto sizes = thumbnails.find(type);
  if (sizes == thumbnails.end()) return {};
  const auto address = sizes->second.find(size);
  return address == sizes->second.end() ? std::string() : address->second;
}

User merge(User base, const User& update) {
  const auto take = [](auto& value, const auto& newer) {
    if (newer) value = newer;
  };
  if (!update.id.empty()) base.id = update.id;
  if (!update.name.empty()) base.name = update.name;
  take(base.isFriend, update.isFriend);
  take(base.presence, update.presence);
  take(base.lastLocation, update.lastLocation);
  take(base.universeId, update.universeId);
  take(base.placeId, update.placeId);
  take(base.rootPlaceId, update.rootPlaceId);
  take(base.gameInstanceId, update.gameInstanceId);
  take(base.membership, update.membership);
  take(base.lastOnline, update.lastOnline);
  if (!update.thumbnails.empty()) base.thumbnails = update.thumbnails;
  return base;
}

std::string userPresenceToText(const Localization& localization, const User& user) {
  if (!user.presence) return {};
  if (*user.presence == PresenceType::OFFLINE) return localization.Format("Common.Presence.Label.Offline");
  const bool isSomewhere = *user.presence != PresenceType::ONLINE && user.lastLocation;
  return isSomewhere ? *user.lastLocation : localization.Format("Common.Presence.Label.Online");
}
