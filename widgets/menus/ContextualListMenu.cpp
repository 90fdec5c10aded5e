#include "widgets/menus/ContextualListMenu.h"

#include "common/overlay/DisplayOrder.h"
#include "common/screen/slices.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/frames/Shade.h"
#include "widgets/menus/AnchoredMenu.h"

namespace widgets {

using namespace vuxel;

void ContextualListMenu::mapState(const kelta::State& store, Props& props) {
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalContextMenuInset];
}

void ContextualListMenu::didMount() {
  _page.emplace(service<kelta::Store>());
  listen(engine::current().input().back, [this] { props.onCancel(); });
}

Element ContextualListMenu::render() {
  const Element menu =
      make<AnchoredMenu>({.content = ListPicker(props.items), .anchor = props.anchor, .onCancel = props.onCancel});
  return ScreenLayer({DisplayOrder = Constants::DisplayOrder::ContextualListMenu},
                     {{"Shade", Shade(props.screenSize, props.inset, menu)}});
}

}  // namespace widgets
