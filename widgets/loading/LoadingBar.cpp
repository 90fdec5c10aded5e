#include "widgets/loading/LoadingBar.h"

#include <cmath>
#include <numbers>

#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"

namespace widgets {

void LoadingBar::swing() {
  constexpr double SECONDS = 1.25;  // there and back
  constexpr double REACH = 40;      // to each side of the middle
  constexpr double SIDE = 4;        // at the ends it is a dot
  constexpr double STRETCH = 15;    // in the middle it is so much longer
  const double angle = engine::current().now() * 2 * std::numbers::pi / SECONDS;
  const double extra = STRETCH / 2 * (1 - std::cos(2 * angle));
  _size.set({SIDE + extra, SIDE});
  _position.set({HALF + (REACH * std::cos(angle) - (extra + SIDE) / 2), HALF});
}

vuxel::Element LoadingBar::render() {
  return vuxel::ImageLabel({_frames.follow(), Image = "kvrasset://textures/ui/UniApp/9-slice/gr-loading-indicator.png",
                            SliceCenter = {1, 0, 2, 3}, Position = _position, Size = _size, ZIndex = props.zIndex,
                            props.attributes});
}

vuxel::Element LoadingBarWithTheme(int zIndex) {
  return vuxel::make<LoadingBar>(
      {.zIndex = zIndex, .attributes = {buttonFill(theme().SystemPrimaryDefault), SliceScale = 0.25}});
}

}  // namespace widgets
