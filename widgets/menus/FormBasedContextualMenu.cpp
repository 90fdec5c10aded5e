#include "widgets/menus/FormBasedContextualMenu.h"

#include "common/screen/slices.h"
#include "widgets/menus/AnchoredMenu.h"

namespace widgets {

using namespace vuxel;

void FormBasedContextualMenu::mapState(const kelta::State& store, Props& props) {
  props.screenSize = store[slices::ScreenSize];
}

void FormBasedContextualMenu::didUpdate(const Props& previous, const NoState&) {
  if (props.screenSize != previous.screenSize) _close();
}

Element FormBasedContextualMenu::render() {
  return make<AnchoredMenu>({.content = props.content,
                             .anchor = props.anchor,
                             .onCancel = _close,
                             .enableCancelButton = props.enablePopUpCancelButton});
}

}  // namespace widgets
