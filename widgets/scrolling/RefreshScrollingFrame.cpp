#include "widgets/scrolling/RefreshScrollingFrame.h"

#include <algorithm>

#include "common/navigation/ReloadPage.h"
#include "common/navigation/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/motion/Scroll.h"

namespace widgets {

using namespace vuxel;

namespace {
constexpr double THRESHOLD = 25;  // of a pull that refreshes
constexpr double WHEEL = 20;
constexpr double GAP = 36;     // the wheel's room while it turns
constexpr double TURNS = 540;  // degrees a second
}  // namespace

void RefreshScrollingFrame::init() {
  engine::InputService& input = engine::current().input();
  listen(input.ended, [this](const Input& ended, bool) {
    if (ended.kind == InputKind::Touch) release();
  });
  listen(input.statusBarTapped, [this] {
    if (_frame) engine::current().scrolling().scrollToTop(*_frame);
  });
  listen(ReloadPage(), [this](AppPage page) {
    if (page == props.parentAppPage && isRootPage()) reload();
  });
}

bool RefreshScrollingFrame::isRootPage() const { return currentRoute(service<kelta::Store>().state())->size() == 1; }

void RefreshScrollingFrame::follow(const Object& frame) {
  _pull.set(std::max(0.0, -frame.get(CanvasPosition).y));
  props.onCanvasPositionChanged(frame);
}

void RefreshScrollingFrame::release() {
  if (_pull.get() > THRESHOLD && !state.isRefreshing) run(refresh());
}

// A second tap soon after the first means both: to the top, and something new.
void RefreshScrollingFrame::reload() {
  constexpr double SOON = 0.5;
  if (!_frame) return;
  const double now = engine::current().now();
  const bool isAtTop = _frame->get(CanvasPosition).y == 0, isSecond = _lastTap >= 0 && now - _lastTap < SOON;
  _lastTap = now;
  if (!isAtTop) engine::current().scrolling().scrollToTop(*_frame);
  if ((isAtTop || isSecond) && !state.isRefreshing) run(refresh());
}

Promise<Done> RefreshScrollingFrame::refresh() {
  if (!props.refresh) co_return Done{};
  setState(&RefreshScrollingFrameState::isRefreshing, true);
  _opening.setGoal(GAP);
  run(turn());
  try {
    co_await props.refresh();
  } catch (const Failure&) {  // whoever refreshes tells of it
  }
  _opening.setGoal(0);
  setState(&RefreshScrollingFrameState::isRefreshing, false);
  co_return Done{};
}

Promise<Done> RefreshScrollingFrame::turn() {
  while (state.isRefreshing) _turn.set(_turn.get() + TURNS * co_await nextFrame());
  _turn.set(0);
  co_return Done{};
}

Element RefreshScrollingFrame::render() {
  const bool turns = state.isRefreshing;
  const auto shown = [](double pull) { return std::clamp(pull / THRESHOLD, 0.0, 1.0); };
  const Element wheel =
      ImageLabel({Image = "UniApp/icons/icon_retry_white", ImageColor = theme().SystemPrimaryDefault, Size = WHEEL,
                  AnchorPoint = {0.5, 0.5},
                  Position = turns ? _gap.map([](double gap) { return Length2(HALF, gap / 2); })
                                   : _pull.map([](double pull) { return Length2(HALF, std::min(pull, GAP) / 2); }),
                  Rotation = turns ? _turn : _pull.map([=](double pull) { return 240 * (shown(pull) - 1); }),
                  ImageTransparency = turns ? _gap.map([=](double gap) { return 1 - shown(gap); })
                                            : _pull.map([=](double pull) { return 1 - shown(pull); })});
  const Element column =
      ScrollingFrame({Ref = _frame, Position = _gap.map([](double gap) { return Length2(0, gap); }),
                      Size = _gap.map([](double gap) { return Length2(WHOLE, WHOLE - gap); }), FitCanvas = Axis::Y,
                      ScrollAxis = Axis::Y, ScrollBarThickness = 0, Elastic = Pull::Always, Layout = Arrange::List,
                      changed(CanvasPosition) = [this](Object& frame) { follow(frame); }, props.attributes},
                     props.children);
  return Frame({Size = WHOLE, ClipsDescendants = true}, {{"Wheel", wheel}, {"Column", column}});
}

}  // namespace widgets
