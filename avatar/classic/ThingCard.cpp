#include "avatar/classic/ThingCard.h"

#include "common/style/AppStyleProvider.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

Element ThingCard::render() {
  constexpr double MARK = 22, MARGIN = 4;
  const Element picture = make<widgets::LoadableImage>(
      {.image = props.picture, .useShimmerAnimationWhileLoading = true, .attributes = {Size = WHOLE, Padding = 6}});
  const Element mark = ImageLabel(
      {Size = MARK, At = {WHOLE - MARGIN, MARGIN}, Image = "AE/Graphic/gr-nav-selected", ImageColor = theme().Success},
      {{"Check", ImageLabel({Size = MARK - 8, At = HALF, Image = "UniApp/icons/actions_selectOn"})}});
  const Color ground = _pointer.isPressed() ? theme().BackgroundOnPress : theme().BackgroundUIDefault;
  const Attributes menu = props.onHeld
                              ? Attributes{LongPressed = [this](Object& card, const Input&) { props.onHeld(card); }}
                              : Attributes();
  return ImageButton(
      {Size = WHOLE, buttonFill(ground), _pointer.follow(), Activated = [this] { props.onActivated(); }, menu},
      {{"Picture", picture},
       {"Frame", props.isWorn ? ImageLabel({Size = WHOLE, buttonStroke(theme().Success)}) : nothing},
       {"Worn", props.isWorn ? mark : nothing}});
}

}  // namespace avatar
