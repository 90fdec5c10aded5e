#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "common/Ids.h"
#include "common/thumbnails/ThumbnailRequest.h"

class Networking;

struct UserThumbnail {
  UserId id;
  AvatarThumbnailTypes thumbnailType = AvatarThumbnailTypes::HeadShot;
  std::string thumbnailSize;
  std::optional<std::string> image;  // only a final one
  bool isFinal = false;
};

namespace requests {

// Sizes as the service writes them: "150x150". The first three give the reply's entries, or none where it has no list.
Promise<Json::List> GamesGetIcons(const Networking& networking, std::vector<UniverseId> universeIds, std::string size);
Promise<Json::List> ThumbnailsGetAvatar(const Networking& networking, std::vector<UserId> userIds,
                                        std::string thumbnailSize);  // 1 to 100 ids
Promise<Json::List> ThumbnailsGetAvatarHeadshot(const Networking& networking, std::vector<UserId> userIds,
                                                std::string thumbnailSize);
Promise<Json::List> GamesGetThumbnails(const Networking& networking, std::vector<std::string> imageTokens,
                                       std::optional<int> height, std::optional<int> width);

// Things of the catalog. Of their size these take one side: "150" or "420".
Promise<Json::List> FetchAssetThumbnails(const Networking& networking, std::vector<AssetId> assetIds,
                                         std::string thumbnailSize);
Promise<Json::List> FetchBundleThumbnails(const Networking& networking, std::vector<BundleId> bundleIds,
                                          std::string thumbnailSize);

// One picture through the engine instead of the service. Sizes as "Size150x150".
Promise<UserThumbnail> UsersGetThumbnail(UserId userId, AvatarThumbnailTypes thumbnailType, std::string thumbnailSize);

}  // namespace requests
