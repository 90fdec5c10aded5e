#include "avatar/classic/HatSlot.h"

#include "avatar/wardrobe/cardPicture.h"
#include "common/configuration/Features.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

void HatSlot::didUpdate(const Props& previous, const NoState&) {
  if (props.hat != previous.hat) run(props.hat.empty() ? shake() : drop());
}

Promise<Done> HatSlot::slide(Vector2 way, double seconds, Easing easing) {
  tween(_box, {Position = {way.x, way.y}}, seconds, easing);
  co_await engine::wait(seconds);
  co_return Done{};
}

Promise<Done> HatSlot::drop() {
  constexpr double AFTER_ANOTHER = 0.125;
  co_await engine::wait(AFTER_ANOTHER * props.index);
  co_await slide({0, 15}, 0.05, Easing::OutQuad);
  co_await slide({}, 0.15, Easing::OutBack);
  co_return Done{};
}

Promise<Done> HatSlot::shake() {
  co_await slide({-15, 0}, 0.05, Easing::OutQuad);
  co_await slide({15, 0}, 0.05, Easing::InOutQuad);
  co_await slide({}, 0.05, Easing::OutQuad);
  co_return Done{};
}

Element HatSlot::render() {
  const Attributes look = {Ref = _box, Size = WHOLE, buttonFill(theme().BackgroundUIDefault)};
  const Element none = ImageLabel(
      {Size = HALF, At = HALF, Image = "AE/Icons/ic-hat", ImageColor = theme().IconDefault, ImageTransparency = 0.6});
  const Element picture = make<widgets::LoadableImage>({.image = props.hat.empty() ? "" : cardPicture(props.hat),
                                                        .useShimmerAnimationWhileLoading = true,
                                                        .attributes = {Size = WHOLE, Padding = 4}});
  const auto hold = [this](Object& slot, const Input&) {  // also without a menu: else it would count as a tap
    if (!flags::ChinaLicensingApp()) props.onHeld(slot);
  };
  const bool isEmpty = props.hat.empty();
  const Attributes acts =
      isEmpty ? Attributes() : Attributes{Activated = [this] { props.onActivated(); }, LongPressed = hold};
  const Element box =
      ImageButton({Name = "Box", look, PressTint = !isEmpty, acts}, {{"Picture", isEmpty ? none : picture}});
  // It goes with its hat: a second quick tap doesn't take off the next one, which moves up.
  return Frame({Size = props.side}, {{"Box" + props.hat, box}});
}

}  // namespace avatar
