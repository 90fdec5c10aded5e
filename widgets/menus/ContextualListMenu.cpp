#include "widgets/menus/ContextualListMenu.h"

#include "common/overlay/DisplayOrder.h"
#include "common/screen/slices.h"
#include "widgets/frames/Shade.h"
#include "widgets/menus/AnchoredMenu.h"

namespace widgets {

using namespace vuxel;

void ContextualListMenu::mapState(const kelta::State& store, Props& props) {
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalContextMenuInset];
}

Element ContextualListMenu::render() {
  const Element menu =
      make<AnchoredMenu>({.content = ListPicker(props.items), .anchor = props.anchor, .onCancel = props.onCancel});
  return ScreenLayer({DisplayOrder = Constants::DisplayOrder::ContextualListMenu},
                     {{"Shade", Shade(props.screenSize, props.inset, menu)}});
}

}  // namespace widgets
