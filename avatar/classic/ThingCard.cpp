#include "avatar/classic/ThingCard.h"

#include "avatar/classic/look.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

Element ThingCard::render() {
  const double margin = 4 * unit();
  const Element picture = make<widgets::LoadableImage>({.image = props.picture,
                                                        .useShimmerAnimationWhileLoading = true,
                                                        .attributes = {Size = WHOLE - 6 * unit(), At = HALF}});
  const Color ground = _pointer.isPressed() ? theme().BackgroundOnPress : theme().BackgroundUIDefault;
  const Attributes menu = props.onHeld
                              ? Attributes{LongPressed = [this](Object& card, const Input&) { props.onHeld(card); }}
                              : Attributes();
  return ImageButton({Size = WHOLE, buttonFill(ground), _pointer.follow(), selectable(Mark::Card),
                      Activated = [this] { props.onActivated(); }, menu},
                     {{"Picture", picture},
                      {"Frame", props.isWorn ? ImageLabel({Size = WHOLE, buttonStroke(theme().Success)}) : nothing},
                      {"Worn", props.isWorn ? wornMark({At = {WHOLE - margin, margin}}) : nothing}});
}

}  // namespace avatar
