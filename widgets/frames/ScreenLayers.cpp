#include "widgets/frames/ScreenLayers.h"

#include "common/events/NotificationType.h"
#include "common/screen/slices.h"

namespace widgets {

using namespace vuxel;

void ScreenGuiWithBlurControl::mapState(const kelta::State& store, Props& props) {
  props.isAboveBlur = store[slices::ScreenGuiBlur].isAbove(props.displayOrder);
}

Element ScreenGuiWithBlurControl::render() {
  return ScreenLayer({DisplayOrder = props.displayOrder, Enabled = props.isEnabled, AboveBlur = props.isAboveBlur},
                     props.children);
}

Element pageLayer(std::optional<int> displayOrder, bool isVisible, Children children) {
  if (!displayOrder) return Fragment(std::move(children));
  return make<ScreenGuiWithBlurControl>(
      {.displayOrder = *displayOrder, .isEnabled = isVisible, .children = std::move(children)});
}

void ScreenGuiWrap::didMount() {
  const bool saysItself = props.pageType == AppPage::ShareGameToChat;
  if (props.isVisible && !saysItself) broadcast(NotificationType::APP_READY, std::string(toText(props.pageType)));
}

void ScreenGuiWrap::didUpdate(const Props& previous, const NoState&) {
  if (props.isVisible && !previous.isVisible)
    broadcast(NotificationType::APP_READY, std::string(toText(props.pageType)));
}

Element ScreenGuiWrap::render() { return pageLayer(props.displayOrder, props.isVisible, {{"Contents", props.page}}); }

}  // namespace widgets
