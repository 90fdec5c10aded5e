#include "common/users/UserPictures.h"

#include "base/Json.h"

namespace Constants::AvatarThumbnailRequests {
const std::vector<ThumbnailRequest>& USER_CAROUSEL() {
  static const std::vector<ThumbnailRequest> REQUESTS = {{AvatarThumbnailTypes::AvatarThumbnail, "Size100x100"}};
  return REQUESTS;
}
const std::vector<ThumbnailRequest>& USER_CAROUSEL_HEAD_SHOT() {
  static const std::vector<ThumbnailRequest> REQUESTS = {{AvatarThumbnailTypes::HeadShot, "Size150x150"}};
  return REQUESTS;
}
const std::vector<ThumbnailRequest>& FRIEND_CAROUSEL() {
  static const std::vector<ThumbnailRequest> REQUESTS = {{AvatarThumbnailTypes::HeadShot, "Size48x48"}};
  return REQUESTS;
}
}  // namespace Constants::AvatarThumbnailRequests

std::string headShotOf(const UserId& person, int size) {
  if (person.empty()) return std::string(Constants::AVATAR_PLACEHOLDER_IMAGE);
  const std::string length = std::to_string(size);
  return "kvrthumb://type=AvatarHeadShot&id=" + encodeUri(person) + "&w=" + length + "&h=" + length;
}
