#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

#include "engine/Engine.h"
#include "engine/motion/Scroll.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/scrolling/EndOfScroll.h"

namespace widgets {

using namespace vuxel;

void RefreshScrollingFrameWithLoadMore::measure() {
  const bool isScrollable = _content->get(SizeOnScreen).y > _frame->get(WindowSize).y;
  setState(&RefreshScrollingFrameWithLoadMoreState::isScrollable, isScrollable);
  if (isScrollable) return;
  later([this] {  // its rows stand by then
    if (!state.isScrollable) follow(*_frame);
  });
}

void RefreshScrollingFrameWithLoadMore::follow(const Object& frame) {
  if (engine::current().now() < _restsUntil) return;
  const double end = frame.get(CanvasExtent).y - frame.get(WindowSize).y;
  const bool isNear = frame.get(CanvasPosition).y > end - props.preloadDistance;
  if (isNear && props.hasMoreRows && props.onLoadMore && !state.isLoadingMore) run(loadMore());
}

Promise<Done> RefreshScrollingFrameWithLoadMore::loadMore() {
  constexpr double REST = 3;
  setState(&RefreshScrollingFrameWithLoadMoreState::isLoadingMore, true);
  const auto result = co_await props.onLoadMore().outcome();
  if (!result.isSuccess()) _restsUntil = engine::current().now() + REST;
  setState(&RefreshScrollingFrameWithLoadMoreState::isLoadingMore, false);
  co_return result.unwrap();
}

Element RefreshScrollingFrameWithLoadMore::renderFooter() {
  // Its room stays while nothing loads: who stands at the end when a load fails would be moved, and try again at once.
  if (props.hasMoreRows)
    return Frame({Size = {WHOLE, 56}}, {{"Pill", state.isLoadingMore ? LoadingBarWithTheme() : nothing}});
  if (!state.isScrollable || !props.marksEnd) return nothing;
  return EndOfScroll([this] { engine::current().scrolling().scrollToTop(*_frame); });
}

Element RefreshScrollingFrameWithLoadMore::render() {
  const auto grown = [this] {  // something has come: the rest is over
    _restsUntil = 0;
    measure();
  };
  const Element content =
      Column({Ref = _content, changed(SizeOnScreen) = grown, props.frame.attributes}, props.frame.children);
  RefreshScrollingFrameProps frame = props.frame;
  frame.attributes = {Ref = _frame, changed(WindowSize) = [this] { measure(); }};
  frame.children = {{"Content", content}, {"Footer", renderFooter()}};
  frame.onCanvasPositionChanged = _follow;
  return make<RefreshScrollingFrame>(std::move(frame));
}

}  // namespace widgets
