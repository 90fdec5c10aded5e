#include "widgets/menus/MenuList.h"

#include <algorithm>

#include "common/screen/slices.h"

namespace widgets {

using namespace vuxel;

void MenuList::mapState(const kelta::State& store, Props& props) {
  props.formFactor = store[slices::FormFactor];
  props.screenHeight = store[slices::ScreenSize].y;
}

Element MenuList::render() {
  constexpr double VISIBLE_ITEMS = 5.58;
  const bool isCompact = props.formFactor == FormFactor::COMPACT;
  const double room = isCompact ? VISIBLE_ITEMS * props.rowHeight : props.screenHeight / 2;
  return ScrollingFrame({Size = {WHOLE, 0}, FitContent = Axis::Y, MaxSize = {10000, std::min(props.maxHeight, room)},
                         FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Layout = Arrange::List},
                        props.rows);
}

}  // namespace widgets
