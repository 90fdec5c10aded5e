#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/Ids.h"
#include "common/http/UrlBuilder.h"

// The addresses of the site's pages, which the app shows itself or hands to the host:
// `UserUrlPatterns::profile(userId)`.

namespace GameUrlPatterns {

namespace info {
inline constexpr UrlPattern<UniverseId> store = "www:games/store-section/{universeId}";
inline constexpr UrlPattern<UniverseId> badges = "www:games/badges-section/{universeId}";
inline constexpr UrlPattern<UniverseId> servers = "www:games/servers-section/{universeId}";
inline constexpr UrlPattern<GroupId> group = "www:groups/{creatorId}";
inline constexpr UrlPattern<UserId> user = "www:users/{creatorId}/profile";
std::string creator(const std::string& creatorType, const std::string& creatorId);  // "" for an unknown type
}  // namespace info

inline constexpr UrlPattern<PlaceId> report = "www:abusereport/asset?id={placeId}";

// Of the services for games, version 1.
inline constexpr UrlPattern<std::vector<UniverseId>> details = "games:games?{universeIds}";
inline constexpr UrlPattern<std::vector<UniverseId>> playability =
    "games:games/multiget-playability-status?{universeIds}";
inline constexpr UrlPattern<UniverseId> media = "games:games/{universeId}/media";
inline constexpr UrlPattern<UniverseId> favorite = "games:games/{universeId}/favorites";
inline constexpr UrlPattern<UniverseId> social = "games:games/{universeId}/social-links/list";
inline constexpr UrlPattern<UniverseId, std::optional<std::string>, std::optional<int>> recommended =
    "games:games/recommendations/game/{universeId}?{paginationKey|}&{maxRows|6}";
inline constexpr UrlPattern<std::optional<int>, std::optional<int>, std::vector<std::string>> thumbnail =
    "games:games/game-thumbnails?{height|150}&{width|150}&{imageTokens}";

namespace vote {
inline constexpr UrlPattern<UniverseId> all = "games:games/{universeId}/votes";
inline constexpr UrlPattern<UniverseId> get = "games:games/{universeId}/votes/user";
inline constexpr UrlPattern<UniverseId> set = "games:games/{universeId}/user-votes";
}  // namespace vote

namespace follow {
inline constexpr UrlPattern<UserId, UniverseId> get = "followings:users/{userId}/universes/{universeId}/status";
inline constexpr UrlPattern<UserId, UniverseId> set = "followings:users/{userId}/universes/{universeId}";
}  // namespace follow

}  // namespace GameUrlPatterns

namespace ItemUrlPatterns {
inline constexpr UrlPattern<AssetId> report = "www:abusereport/asset?id={assetId}";
}

namespace UserUrlPatterns {

inline constexpr UrlPattern<UserId> profile = "www:users/{userId}/profile";
inline constexpr UrlPattern<UserId> friends = "www:users/{userId}/friends";
inline constexpr UrlPattern<UserId> inventory = "www:users/{userId}/inventory";
std::string search(const std::string& keyword);
std::string report(const UserId& userId, const ConversationId& conversationId);  // someone met in a chat

}  // namespace UserUrlPatterns

namespace StaticUrlPatterns {

inline constexpr UrlPattern<> catalog = "www:catalog";
inline constexpr UrlPattern<> patronGuild = "www:mobile-app-upgrades/native-ios/pg";
inline constexpr UrlPattern<> trades = "www:trades";
inline constexpr UrlPattern<> profile = "www:users/profile";
inline constexpr UrlPattern<> groups = "www:my/groups";
inline constexpr UrlPattern<> inventory = "www:users/inventory";
inline constexpr UrlPattern<> messages = "www:my/messages";
inline constexpr UrlPattern<> feed = "www:feeds/inapp";
inline constexpr UrlPattern<> develop = "www:develop/landing";
inline constexpr UrlPattern<> blog = "blog:";
std::string friends();
std::string help();

namespace about {
inline constexpr UrlPattern<> us = "corp:";
std::string careers();
inline constexpr UrlPattern<> parents = "corp:parents";
inline constexpr UrlPattern<> terms = "www:info/terms";
inline constexpr UrlPattern<> privacy = "www:info/privacy";
}  // namespace about

namespace settings {
inline constexpr UrlPattern<> account = "www:my/account#!/info";
inline constexpr UrlPattern<> security = "www:my/account#!/security";
inline constexpr UrlPattern<> privacy = "www:my/account#!/privacy";
inline constexpr UrlPattern<> billing = "www:my/account#!/billing";
inline constexpr UrlPattern<> notifications = "www:my/account#!/notifications";
}  // namespace settings

}  // namespace StaticUrlPatterns
