/*
 * Describes a wanted user picture by kind and size, with equality over both so that requests can
 * be compared.
 */
#pragma once

#include <string>

#include "base/Enumeration.h"

ENUMERATION(AvatarThumbnailTypes, AvatarThumbnail, HeadShot);

struct ThumbnailRequest {  // which picture of a user
  AvatarThumbnailTypes thumbnailType = AvatarThumbnailTypes::HeadShot;
  std::string thumbnailSize = {};  // "Size150x150"
  bool operator==(const ThumbnailRequest&) const = default;
};
