#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"

#include "common/style/AppTheme.h"

namespace widgets {

using namespace vuxel;

Element ScrollingFrameWithExternalScrollBar::render() {
  constexpr double THICKNESS = 8;
  return ScrollingFrame(
      {Size = WHOLE, Layout = Arrange::List, FillDirection = Axis::Y, FitCanvas = Axis::Y, ScrollAxis = Axis::Y,
       Elastic = Pull::Always, ScrollBarThickness = _bar, ScrollBarColor = appTheme().ScrollBar,
       PointerEntered = [this] { _bar.set(THICKNESS); }, PointerLeft = [this] { _bar.set(0); }, props.attributes},
      props.children);
}

}  // namespace widgets
