#include "app/games/QuickLaunchAnimation.h"

#include <algorithm>

#include "common/style/FixedColors.h"
#include "packages/vello/SimpleMotion.h"

namespace app {

using namespace vuxel;

Promise<Done> QuickLaunchAnimation::rise() {
  constexpr double FILL = 0.255, BURST = 0.18;
  _fillMotor.setGoal(1.25, *vello::spring(0, 200, 50).spring);
  co_await wait(FILL);
  if (props.isRewinding) co_return Done{};
  _bloomMotor.setGoal(1.55, *vello::spring(0, 640, 40).spring);
  co_await wait(BURST);
  if (!props.isRewinding) props.onDone();
  co_return Done{};
}

void QuickLaunchAnimation::didUpdate(const Props& previous, const NoState&) {
  if (props.isRewinding && !previous.isRewinding) _fillMotor.setGoal(0, *vello::spring(0, 600, 50).spring);
}

Element QuickLaunchAnimation::render() {
  const Length2 middle = {HALF, WHOLE - props.cardHeight / 2};
  const auto height = _fill.map([](double fill) { return Length2(1, 0, std::max(fill, 0.0), 0); });
  const auto bloom =
      _bloom.map([whole = props.cardHeight](double share) { return Length2(whole * share, whole * share); });
  const Element fill = Frame(
      {Size = height, At = {0, WHOLE}, BackgroundColor = Constants::Color::GREEN_PRIMARY, ClipsDescendants = true},
      {{"Play",
        ImageLabel({Size = 70, Position = middle, AnchorPoint = {0.5, 0.5}, Image = "UniApp/graphic/gr-play-circle"})},
       {"Bloom", ImageLabel({Size = bloom, Position = middle, AnchorPoint = {0.5, 0.5},
                             Image = "kvrasset://textures/ui/UniApp/graphic/gr-bloom-circle.png"})}});
  return Frame({Size = WHOLE, ClipsDescendants = true}, {{"Fill", fill}});
}

}  // namespace app
