#include "widgets/frames/FullscreenPageWithSafeArea.h"

#include "common/screen/slices.h"

namespace widgets {

using namespace vuxel;

void FullscreenPageWithSafeArea::mapState(const kelta::State& store, Props& props) {
  props.inset = store[slices::GlobalGuiInset];
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
}

Element FullscreenPageWithSafeArea::render() {
  const auto& [left, top, right, bottom] = props.inset;
  const double safeTop = top + (props.includeStatusBar ? props.statusBarHeight : 0);
  return Frame(
      {Position = {-left, -top}, Size = {WHOLE + left + right, WHOLE + top + bottom},
       BackgroundColor = props.background, Active = true},
      {{"Background", props.fullscreenBackground},
       {"SafeArea",
        Frame({Position = {left, safeTop}, Size = {WHOLE - left - right, WHOLE - safeTop - bottom}}, props.children)}});
}

}  // namespace widgets
