#pragma once

#include "widgets/scrolling/RefreshScrollingFrame.h"

namespace widgets {

struct RefreshScrollingFrameWithLoadMoreProps {
  RefreshScrollingFrameProps frame = {};      // without `onCanvasPositionChanged`
  Callback<Promise<Done>()> onLoadMore = {};  // one call at a time; some seconds after a failure scrolling tries again
  bool hasMoreRows = false;
  double preloadDistance = 2000;  // to the end of what is there
  bool marksEnd = true;           // with a way back to the top
  bool operator==(const RefreshScrollingFrameWithLoadMoreProps&) const = default;
};

struct RefreshScrollingFrameWithLoadMoreState {
  bool isLoadingMore = false, isScrollable = false;
  bool operator==(const RefreshScrollingFrameWithLoadMoreState&) const = default;
};

// A page that scrolls and goes on: it loads more before its end is reached, or while it does not fill its window, and
// says so when there is no more.
class RefreshScrollingFrameWithLoadMore
    : public vuxel::Component<RefreshScrollingFrameWithLoadMoreProps, RefreshScrollingFrameWithLoadMoreState> {
  vuxel::Element render() override;
  vuxel::Element renderFooter();
  void measure();
  void follow(const Object& frame);
  Promise<Done> loadMore();

  double _restsUntil = 0;  // after a failure
  const ObjectRef _frame = ObjectRef::slot(), _content = ObjectRef::slot();
  const Callback<void(const Object&)> _follow = [this](const Object& frame) { follow(frame); };
};

}  // namespace widgets
