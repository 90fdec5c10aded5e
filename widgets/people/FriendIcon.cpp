#include "widgets/people/FriendIcon.h"

#include <set>

#include "common/http/Networking.h"
#include "common/http/RetryPause.h"
#include "common/thumbnails/thunks.h"
#include "common/users/UserPictures.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "widgets/people/PresencePicture.h"

namespace widgets {

using namespace vuxel;

namespace {

std::string faceOf(const User& user) {
  const ThumbnailRequest& request = Constants::AvatarThumbnailRequests::FRIEND_CAROUSEL().front();
  return user.thumbnail(request.thumbnailType, request.thumbnailSize);
}

struct MissingFaces {
  std::set<UserId> ids;
};

// One request for all who come into sight together.
Promise<Done> fetchMissingFaces(kelta::Store& store, const Networking& networking) {
  co_await nextFrame();
  const std::set<UserId> ids = std::exchange(engine::local<MissingFaces>().ids, {});
  co_await thunks::ApiFetchUsersThumbnail(store, networking, {ids.begin(), ids.end()},
                                          Constants::AvatarThumbnailRequests::FRIEND_CAROUSEL());
  co_return Done{};
}

}  // namespace

bool FriendIcon::lacksFace() const { return props.user && faceOf(*props.user).empty(); }

void FriendIcon::fetchMissing() {
  if (lacksFace()) run(askForFace());
}

// One that the site refuses may come within the next minute. Some people have none.
Promise<Done> FriendIcon::askForFace() {
  constexpr int TRIES = 6;
  const Newest::Turn turn = _newest.begin();
  RetryPauses pauses;
  for (int tries = 0; tries < TRIES && turn.isCurrent() && lacksFace(); ++tries) {
    std::set<UserId>& missing = engine::local<MissingFaces>().ids;
    const bool isFirst = missing.empty();
    missing.insert(props.user->id);
    if (isFirst) (void)dispatch(fetchMissingFaces, service<Networking>());
    co_await pauses.next();
  }
  co_return Done{};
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
