/*
 * Carries fetched pictures as plain data, each struct with a constant `type` text that names the
 * action.
 */
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "common/thumbnails/Thumbnail.h"
#include "common/thumbnails/ThumbnailRequest.h"

namespace actions {
struct SetGameIcons {
  static constexpr std::string_view type = "SetGameIcons";
  ThumbnailMap gameIcons;
};
struct SetGameThumbnails {
  static constexpr std::string_view type = "SetGameThumbnails";
  std::map<UniverseId, std::string> thumbnails;  // addresses
};
// The kind and size accompany the image because the user's id alone does not tell which picture it
// is.
struct SetUserThumbnail {
  static constexpr std::string_view type = "SetUserThumbnail";
  UserId userId;
  std::string image;
  AvatarThumbnailTypes thumbnailType = AvatarThumbnailTypes::HeadShot;
  std::string thumbnailSize;
};
}  // namespace actions
