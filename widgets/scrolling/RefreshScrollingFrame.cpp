#include "widgets/scrolling/RefreshScrollingFrame.h"

#include <algorithm>

#include "common/events/ConnectionState.h"
#include "common/http/RetryPause.h"
#include "common/navigation/ReloadPage.h"
#include "common/navigation/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/toasts/thunks.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/motion/Scroll.h"

namespace widgets {

using namespace vuxel;

namespace {
constexpr double THRESHOLD = 25;  // of a pull that refreshes
constexpr double WHEEL = 20;
constexpr double GAP = 25;     // the wheel's room while it turns
constexpr double TURNS = 540;  // degrees a second
}  // namespace

void RefreshScrollingFrame::init() {
  engine::InputService& input = engine::current().input();
  listen(input.began, [this](const Input& began, bool) { _fingers += began.kind == InputKind::Touch ? 1 : 0; });
  listen(input.ended, [this](const Input& ended, bool) {
    if (ended.kind != InputKind::Touch) return;
    _fingers = std::max(_fingers - 1, 0);
    if (_fingers == 0) release();
  });
  listen(input.statusBarTapped, [this] {
    if (_frame && engine::isShown(*_frame)) engine::current().scrolling().scrollToTop(*_frame);
  });
  listen(ReloadPage(), [this](AppPage page) {
    if (page == props.parentAppPage && isRootPage()) reload();
  });
}

bool RefreshScrollingFrame::isRootPage() const { return currentRoute(service<kelta::Store>().state())->size() == 1; }

void RefreshScrollingFrame::follow(const Object& frame) {
  _pull = std::max(0.0, -frame.get(CanvasPosition).y);
  _room.set(_pull + _gap.get());
  props.onCanvasPositionChanged(frame);
}

void RefreshScrollingFrame::open(double gap) {
  _gap.set(gap);
  _room.set(_pull + gap);
}

void RefreshScrollingFrame::release() {
  if (_pull > THRESHOLD && !state.isRefreshing) run(refresh());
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
  constexpr double PATIENCE = 10;  // without a connection it goes on for half a minute, and nobody needs to see that
  setState(&RefreshScrollingFrameState::isRefreshing, true);
  _opening.setGoal(GAP);
  run(turn());
  const int own = ++_refreshes;
  after(PATIENCE, [this, own] {
    if (own == _refreshes && state.isRefreshing) giveUp();
  });
  try {
    tryAgainNow();
    co_await props.refresh();
  } catch (const Failure& failure) {
    if (own == _refreshes && state.isRefreshing) dispatch(thunks::SetNetworkingErrorToast, failure);
  }
  if (own == _refreshes) rest();
  co_return Done{};
}

// What still comes is shown all the same.
void RefreshScrollingFrame::giveUp() {
  rest();
  const bool isConnected = service<kelta::Store>().state()[slices::ConnectionState];
  dispatch(thunks::ShowToast,
           ToastMessage{.toastType = ToastType::NetworkingError,
                        .toastMessage = isConnected ? "Authentication.Login.Response.ServiceUnavailable"
                                                    : "Feature.Avatar.Message.NoNetworkConnection"});
}

void RefreshScrollingFrame::rest() {
  _opening.setGoal(0);
  setState(&RefreshScrollingFrameState::isRefreshing, false);
}

Promise<Done> RefreshScrollingFrame::turn() {
  while (state.isRefreshing) _turn.set(_turn.get() + TURNS * co_await nextFrame());
  _turn.set(0);
  co_return Done{};
}

Element RefreshScrollingFrame::render() {
  const auto out = [](double room) { return std::clamp(room / THRESHOLD, 0.0, 1.0); };
  const auto size = [isPull = !state.isRefreshing](double room) { return isPull && room > THRESHOLD ? 1.1 : 1.0; };
  const Element wheel =
      ImageLabel({Image = "UniApp/icons/icon_retry_white", ImageColor = theme().SystemPrimaryDefault, Size = WHEEL,
                  AnchorPoint = {0.5, 0.5},
                  Position = _room.map([](double room) { return Length2(HALF, std::min(room, GAP) - WHEEL / 2); }),
                  Scale = _room.map(size),
                  Rotation = state.isRefreshing ? _turn : _room.map([=](double room) { return 240 * (out(room) - 1); }),
                  ImageTransparency = _room.map([=](double room) { return 1 - out(room); })});
  const Element column =
      ScrollingFrame({Ref = _frame, Position = _gap.map([](double gap) { return Length2(0, gap); }),
                      Size = _gap.map([](double gap) { return Length2(WHOLE, WHOLE - gap); }), FitCanvas = Axis::Y,
                      ScrollAxis = Axis::Y, ScrollBarThickness = 0, Elastic = Pull::Always, Layout = Arrange::List,
                      changed(CanvasPosition) = [this](Object& frame) { follow(frame); }, props.attributes},
                     props.children);
  return Frame({Size = WHOLE, ClipsDescendants = true},
               {{"Wheel", props.refresh ? wheel : nothing}, {"Column", column}});
}

}  // namespace widgets
