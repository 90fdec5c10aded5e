#include "widgets/frames/SwipeableDrawer.h"

#include <algorithm>

namespace widgets {

using namespace vuxel;

double SwipeableDrawer::highest() const {
  const double rest = props.containerHeight - _frame->get(ContentSize).y;
  return std::min(std::max(rest, 0.0), props.startPosition);
}

void SwipeableDrawer::rise(double way) { _top.set(std::clamp(_top.get() - way, highest(), props.startPosition)); }

void SwipeableDrawer::didUpdate(const Props&, const NoState&) { rise(0); }

void SwipeableDrawer::follow(Object& frame) {
  const double way = frame.get(CanvasPosition).y;
  const bool isAtEnd = way > 0 ? _top.get() <= highest() : _top.get() >= props.startPosition;
  if (way == 0 || isAtEnd) return;
  const double end = std::max(frame.get(CanvasExtent).y - frame.get(WindowSize).y, 0.0);
  rise(way + (way - std::clamp(way, 0.0, end)));  // past its ends the content has gone half the finger's way
  frame.set(CanvasPosition = Vector2());
}

Element SwipeableDrawer::render() {
  return Frame({Size = WHOLE, props.attributes, Position = _top.map([](double top) { return Length2(0, top); })},
               {{"Content", ScrollingFrame({Ref = _frame, Size = WHOLE, Layout = Arrange::List, FillDirection = Axis::Y,
                                            FitCanvas = Axis::Y, ScrollAxis = Axis::Y, Elastic = Pull::Always,
                                            ScrollBarThickness = 0, ClipsDescendants = false,
                                            changed(CanvasPosition) = [this](Object& frame) { follow(frame); },
                                            changed(ContentSize) = [this] { rise(0); }},
                                           props.children)}});
}

}  // namespace widgets
