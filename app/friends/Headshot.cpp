#include "app/friends/Headshot.h"

#include "common/style/AppStyleProvider.h"
#include "common/users/UserPictures.h"

namespace app {

using namespace vuxel;

Element Headshot(const User& user, double size, std::string_view standIn) {
  const ThumbnailRequest& request = Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT().front();
  const std::string face = user.thumbnail(request.thumbnailType, request.thumbnailSize);
  return ImageLabel(
      {Size = size, Image = face.empty() ? std::string(standIn) : face, BackgroundColor = theme().PlaceHolder},
      {{"Mask", ImageLabel({Size = WHOLE, Image = "kvrasset://textures/ui/UniApp/graphic/profilemask.png",
                            ImageColor = theme().BackgroundDefault})}});
}

}  // namespace app
