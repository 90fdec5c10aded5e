#pragma once

#include <map>
#include <string>

#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Element.h"

namespace widgets {

struct UserThumbnailMeasurements {
  double thumbnailSize = 90;
  std::string maskImage = {};  // over the picture, with a round hole
  double nameSize = 20, locationSize = 15;
  std::map<PresenceType, std::string> icons = {};
  double iconSize = 24, iconOffset = 0;  // from the picture's lower right corner
};

struct UserThumbnailProps {
  Shared<User> user = {};
  AvatarThumbnailTypes thumbnailType = AvatarThumbnailTypes::HeadShot;
  Color highlightColor = {};  // what lies behind the picture
  UserThumbnailMeasurements measurements = {};
  Attributes attributes = {};
};

// A person's picture and presence, with the name below and, while the person plays, the game.
vuxel::Element UserThumbnail(const UserThumbnailProps& props);

// The same in the sizes for wide screens, and for phones.
vuxel::Element UserThumbnailDefaultOrientation(UserThumbnailProps props);
vuxel::Element UserThumbnailPortraitOrientation(UserThumbnailProps props);

std::string playedGame(const User& user);  // its name, where the last location tells it

}  // namespace widgets
