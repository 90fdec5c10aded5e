#include "chat/playing_together/GamePicture.h"

#include "chat/records/slices.h"
#include "chat/sync/thunks.h"
#include "common/games/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/pictures/LoadableImage.h"

namespace chat {

using namespace vuxel;

void GamePicture::mapState(const kelta::State& store, Props& props) {
  props.place = store[slices::PlaceInfos].get(props.placeId);
  if (!props.place) return;
  if (const std::string* const picture = store[slices::PlaceThumbnails].find(props.place->imageToken))
    props.picture = *picture;
}

void GamePicture::fetchMissing() const {
  Session& session = service<Session>();
  if (!props.place) {
    (void)thunks::GetPlaceInfo(session, props.placeId);
  } else if (!props.picture && !props.place->imageToken.empty()) {
    const int pixels = props.size > 48 ? 60 : 48;
    (void)thunks::GetPlaceThumbnail(session, props.place->imageToken, pixels, pixels);
  }
}

Element GamePicture::render() {
  constexpr double STEP = 3;  // of the pictures below the first
  constexpr Rect SLICE = {3, 3, 4, 4};
  const double size = props.isPile ? props.size - 2 * STEP : props.size;
  const auto card = [&](double step, const Color& color) {
    return ImageLabel({Size = size, Position = {step, props.size - size - step}, SliceCenter = SLICE,
                       ImageColor = color, Image = "kvrasset://textures/ui/UniChat/9-slice/input-default.png"});
  };
  const Element picture =
      make<widgets::LoadableImage>({.image = props.picture.value_or(""),
                                    .loadingImage = "kvrasset://textures/ui/UniChat/icons/share-game-thumbnail.png",
                                    .attributes = {Size = WHOLE}});
  const Element corners = ImageLabel({Size = WHOLE, SliceCenter = SLICE, ImageColor = props.ground,
                                      Image = "kvrasset://textures/ui/UniChat/9-slice/gr-mask-game-icon.png"});
  return Frame({Size = props.size, props.attributes},
               {{"Third", props.isPile ? card(2 * STEP, theme().Divider) : nothing},
                {"Second", props.isPile ? card(STEP, theme().IconDefault) : nothing},
                {"First", Frame({Size = size, At = {0, WHOLE}}, {{"Picture", picture}, {"Corners", corners}})}});
}

}  // namespace chat
