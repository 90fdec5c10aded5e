#include "chat/playing_together/FriendCarousel.h"

#include "widgets/grids/Carousel.h"
#include "widgets/people/FriendIcon.h"

namespace chat {

using namespace vuxel;

Element FriendCarousel::render() {
  const auto measure = [hidden = _hidden](const Object& row) {
    const double left = row.get(CanvasPosition).x;
    hidden.set({left, row.get(CanvasExtent).x - left - row.get(WindowSize).x});
  };
  Children icons;
  for (const Shared<User>& user : props.friends) {
    icons.push_back(
        {user->id,
         make<widgets::FriendIcon>(
             {.user = user, .itemSize = props.itemSize, .dotSize = props.dotSize, .maskColor = props.ground})});
  }
  const auto fade = [this](double Vector2::*side, double rotation, const Length& place) {
    return ImageLabel({Size = {10, WHOLE}, At = {place, 0}, Rotation = rotation, ImageColor = props.ground,
                       Visible = _hidden.map([side](Vector2 hidden) { return hidden.*side > 0; }),
                       Image = "kvrasset://textures/ui/UniChat/graphic/friendmask.png"});
  };
  // What scrolls lets no tap through to the box that it stands in.
  const auto button = [this](const Attributes& size, Children children = {}) {
    return ImageButton({PressTint = false, Activated = props.onActivated, size}, std::move(children));
  };
  const Element row = widgets::Carousel(
      0,
      {{"Beside", button({Size = WHOLE})},
       {"Faces", button({FitContent = Axis::XY}, {{"Row", Row({Gap = props.itemGap}, std::move(icons))}})}},
      {Layout = Arrange::None, changed(CanvasPosition) = measure, changed(SizeOnScreen) = measure,
       changed(CanvasExtent) = measure});
  return Frame({Size = {WHOLE, props.itemSize}, props.attributes},
               {{"Row", row}, {"Left", fade(&Vector2::x, 180, 0)}, {"Right", fade(&Vector2::y, 0, WHOLE)}});
}

}  // namespace chat
