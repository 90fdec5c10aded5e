#include "avatar/classic/ThingDetails.h"

#include "avatar/wardrobe/slices.h"
#include "common/catalog/pictures.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/thunks.h"
#include "common/screen/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

void ThingDetails::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  props.screenHeight = store[slices::ScreenSize].y;
  props.isLost = store[slices::LostAssets].contains(AssetId(props.item.id));
}

void ThingDetails::didUpdate(const Props& previous, const NoState&) {
  if (props.isLost && !previous.isLost) dispatch(thunks::CloseCentralOverlay);
}

void ThingDetails::didMount() { (void)thunks::FetchItemData(service<Session>(), props.item); }

Element ThingDetails::render() {
  constexpr double HIGHEST = 10000;
  const CatalogItem item = props.known ? *props.known : CatalogItem();
  const Element creator =
      TextLabel({fittingLook(font().CaptionBody, theme().TextMuted), Size = {WHOLE, 20}, MinTextSize = 8,
                 Text = text("Feature.Avatar.Label.ByCreatorName", {{"creatorName", item.creator.name}})});
  const Element picture =
      make<widgets::LoadableImage>({.image = pictureOf(props.item, 420),
                                    .useShimmerAnimationWhileLoading = true,
                                    .attributes = {Size = std::min(0.25 * props.screenHeight, 160.0)}});
  const Element description = TextLabel({textLook(font().Body, theme().TextDefault), Text = item.description,
                                         TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y});
  const Element scroller =
      ScrollingFrame({Size = {WHOLE, 0}, FitContent = Axis::Y, MaxSize = {HIGHEST, 0.25 * props.screenHeight},
                      FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 4},
                     {{"Text", description}});
  return make<widgets::AlertWindow>(
      {.titleText = item.name,
       .content = Column({Gap = 8, Padding = {0, 12, 0, 16}, HorizontalAlignment = Align::Center},
                         {{"Creator", item.creator.name.empty() ? nothing : creator},
                          {"Picture", picture},
                          {"Description", item.description.empty() ? nothing : scroller}}),
       .confirmButtonText = text("CommonUI.Messages.Action.OK"),
       .onConfirm = [this] { dispatch(thunks::CloseCentralOverlay); }});
}

}  // namespace avatar
