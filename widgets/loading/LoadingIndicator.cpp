#include "widgets/loading/LoadingIndicator.h"

#include <cmath>
#include <numbers>

#include "engine/Engine.h"

namespace widgets {

using namespace vuxel;

void LoadingIndicator::shine() {
  const double phase = std::fmod(engine::current().now() * props.animationSpeedMultiplier, 3);
  for (std::size_t i = 0; i < _light.size(); ++i) {
    const double way = phase - static_cast<double>(i);  // from 0 to 1 while it is this dot's turn
    _light[i].set(way > 0 && way < 1 ? std::sin(std::numbers::pi * way) : 0);
  }
}

Element LoadingIndicator::render() {
  const auto sizeAt = [rest = props.dotScale](double light) {
    return Length2(rest * WHOLE, (rest + (1 - rest) * light) * WHOLE);
  };
  const auto colorAt = [from = props.dotColor, to = props.dotHighlightColor](double light) {
    const auto between = [light](double a, double b) { return a + (b - a) * light; };
    return Color(between(from.r, to.r), between(from.g, to.g), between(from.b, to.b));
  };
  Children dots;
  for (const vuxel::Binding<double>& light : _light) {
    const double place = static_cast<double>(dots.size()) / 2;
    dots.push_back({std::to_string(dots.size() + 1),
                    ImageLabel({SizeFrom = Side::Height, Size = light.map(sizeAt), At = {place * WHOLE, HALF},
                                Image = "UniApp/9-slice/notification_badge", SliceCenter = {12, 12, 13, 13},
                                ImageColor = light.map(colorAt)})});
  }
  return Frame({_frames.follow(), Size = {70, 16}, AspectRatio = 35.0 / 8, props.attributes}, std::move(dots));
}

}  // namespace widgets
