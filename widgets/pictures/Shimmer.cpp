#include "widgets/pictures/Shimmer.h"

#include <cmath>

#include "common/style/AppTheme.h"

namespace widgets {

using namespace vuxel;

void ShimmerAnimation::move(double seconds) {
  const double distance = props.shimmerScale + 1;  // in widths: the light comes from out of sight and leaves it
  _way += seconds * props.shimmerSpeed / distance;
  _way -= std::floor(_way);
  _place.set({(_way * distance - props.shimmerScale) * WHOLE, HALF});
}

Element ShimmerAnimation::render() {
  const auto& light = appTheme().ShimmerAnimation;
  const Length2 size = {props.shimmerScale * light.AspectRatio * WHOLE, props.shimmerScale * WHOLE};
  constexpr Rect PICTURE{0, 0, 219, 250};  // all of it is stretched: areas of every size share one
  return Frame(
      {_frames.follow(), Size = WHOLE, ClipsDescendants = true, props.attributes},
      {{"Light", ImageLabel({Image = light.Image, SliceCenter = PICTURE, ImageTransparency = light.Transparency,
                             Size = size, Position = _place, AnchorPoint = {0, 0.5}})}});
}

Element ShimmerPanel(const Attributes& attributes) {
  return Frame({Size = WHOLE, BackgroundColor = appTheme().ShimmerPanel, attributes},
               {{"Shimmer", make<ShimmerAnimation>({.shimmerSpeed = 2.5, .shimmerScale = 4})}});
}

}  // namespace widgets
