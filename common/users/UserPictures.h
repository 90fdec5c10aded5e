#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "common/Ids.h"
#include "common/thumbnails/ThumbnailRequest.h"

// How people are shown. Sizes are in screen units.
namespace Constants {

inline constexpr std::string_view AVATAR_PLACEHOLDER_IMAGE =
    "kvrasset://textures/ui/UniApp/graphic/ph-avatar-portrait.png";
namespace PeopleList {
inline constexpr double ADD_FRIENDS_FRAME_WIDTH = 80;
}

namespace AvatarThumbnailRequests {
const std::vector<ThumbnailRequest>& USER_CAROUSEL();
const std::vector<ThumbnailRequest>& USER_CAROUSEL_HEAD_SHOT();
const std::vector<ThumbnailRequest>& FRIEND_CAROUSEL();
}  // namespace AvatarThumbnailRequests

}  // namespace Constants

std::string headShotOf(const UserId& person, int size);  // for an image's `Image`, also of people who are no friends
