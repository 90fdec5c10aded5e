#include "widgets/menus/ContextualListMenu.h"

#include "common/navigation/slices.h"
#include "common/overlay/DisplayOrder.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/frames/Line.h"
#include "widgets/frames/Shade.h"
#include "widgets/menus/AnchoredMenu.h"

namespace widgets {

using namespace vuxel;

void ContextualListMenu::mapState(const kelta::State& store, Props& props) {
  props.page = getCurrentPage(store);
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalContextMenuInset];
}

void ContextualListMenu::didMount() {
  _page.emplace(service<kelta::Store>());
  listen(engine::current().input().back, [this] { props.onCancel(); });
}

// On a turned device, what was tapped stands elsewhere. A link may lead away from the page, which stays mounted.
void ContextualListMenu::didUpdate(const Props& previous, const NoState&) {
  if (props.screenSize != previous.screenSize || props.page != previous.page) props.onCancel();
}

Element ContextualListMenu::render() {
  const Element title = TextLabel({fittingLook(font().Header2, theme().TextEmphasis), Text = props.title,
                                   Size = {WHOLE, 54}, Padding = {20, 0}, MinTextSize = 10, TextEllipsis = true});
  const Element content =
      props.title.empty()
          ? ListPicker(props.items)
          : Column({BackgroundColor = theme().BackgroundUIDefault},
                   {{"Title", title}, {"Line", Line({Size = {WHOLE, 1}})}, {"Items", ListPicker(props.items)}});
  const Element menu = make<AnchoredMenu>({.content = content, .anchor = props.anchor, .onCancel = props.onCancel});
  return ScreenLayer({DisplayOrder = Constants::DisplayOrder::ContextualListMenu},
                     {{"Shade", Shade(props.screenSize, props.inset, menu)}});
}

}  // namespace widgets
