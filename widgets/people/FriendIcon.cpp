#include "widgets/people/FriendIcon.h"

#include "common/http/Networking.h"
#include "common/thumbnails/thunks.h"
#include "common/users/UserPictures.h"
#include "widgets/people/PresencePicture.h"

namespace widgets {

using namespace vuxel;

namespace {

std::string faceOf(const User& user) {
  const ThumbnailRequest& request = Constants::AvatarThumbnailRequests::FRIEND_CAROUSEL().front();
  return user.thumbnail(request.thumbnailType, request.thumbnailSize);
}

}  // namespace

void FriendIcon::fetchMissing() {
  if (!props.user || !faceOf(*props.user).empty()) return;
  (void)dispatch(thunks::ApiFetchUsersThumbnail, service<Networking>(), std::vector{props.user->id},
                 Constants::AvatarThumbnailRequests::FRIEND_CAROUSEL());
}

Element FriendIcon::render() {
  Element face, dot;
  if (props.user) {
    const std::string picture = faceOf(*props.user);
    face = ImageLabel({Size = WHOLE, Image = picture.empty() ? "UniApp/icons/ic-profile" : picture});
    dot = ImageLabel({Size = props.dotSize, At = WHOLE, Image = presencePicture(props.user->presence, props.dotSize)});
  }
  return Frame(
      {Size = props.itemSize, BackgroundColor = Constants::Color::GRAY_AVATAR_BACKGROUND, props.attributes},
      {{"Face", face},
       {"Mask", ImageLabel({Size = WHOLE, Image = "kvrasset://textures/ui/UniApp/graphic/gr-avatar-frame-36x36.png",
                            ImageColor = props.maskColor})},
       {"Presence", dot}});
}

}  // namespace widgets
