#include "widgets/toasts/CapsuleToast.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double GAP = 12, SECONDS = 3, INSET = 12;
constexpr double ROUND = 0.6;  // of the picture's corners: those of a single line meet

vello::Spring springOf(double stiffness, double damping) {
  return {.frequency = std::sqrt(stiffness) / (2 * std::numbers::pi),
          .dampingRatio = damping / (2 * std::sqrt(stiffness))};
}

}  // namespace

void CapsuleToast::didMount() {
  if (props.show) enter();
}

void CapsuleToast::didUpdate(const Props& previous, const NoState&) {
  if (props.show && !previous.show) enter();
  if (!props.show && previous.show) leave();
}

void CapsuleToast::enter() {
  ++_showings;
  _isLeaving = false;
  _motor.setGoal(1, springOf(400, 38));
}

void CapsuleToast::leave() {
  _isLeaving = true;
  _motor.setGoal(0, props.isHurried ? springOf(900, 50) : springOf(400, 38));
}

void CapsuleToast::arrived() {
  if (_isLeaving) return props.onDismissed();
  after(SECONDS, [this, showing = _showings] {
    if (showing == _showings && !_isLeaving) leave();
  });
}

Element CapsuleToast::render() {
  const auto clear = _way.map([](double way) { return 1 - std::clamp(way, 0.0, 1.0); });
  const auto line = [&](const std::string& shown, double size, const Color& color) {
    return shown.empty()
               ? nothing
               : TextLabel({Text = shown, TextSize = size, TextColor = color, TextTransparency = clear, TextWrap = true,
                            FitContent = Axis::XY, MaxSize = {std::max(props.maxWidth - 2 * INSET, 0.0), 1e6}});
  };
  const double top = props.top;
  return ImageButton(
      {_pointer.follow(), Image = "UniApp/9-slice/gr-capsule-circle", ImageTransparency = clear,
       ImageColor = theme().SystemPrimaryDefault, SliceCenter = {18, 18, 19, 19}, SliceScale = ROUND,
       Position = _way.map([top](double way) { return Length2(HALF, top + GAP * way); }), AnchorPoint = {0.5, 0},
       FitContent = Axis::XY, Layout = Arrange::List, HorizontalAlignment = Align::Center, Padding = {INSET, 4},
       Scale = _pointer.isPressed() ? 0.95 : 1.0, Activated = [this] { props.onActivated(); }},
      {{"Title", line(props.title, 15, theme().SystemPrimaryContent)},
       {"Subtitle", line(props.subtitle, 13, {theme().SystemPrimaryContent, 0.3})}});
}

}  // namespace widgets
