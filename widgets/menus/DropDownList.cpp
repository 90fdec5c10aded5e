#include "widgets/menus/DropDownList.h"

#include "common/style/AppStyleProvider.h"
#include "widgets/buttons/RoundButton.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/menus/ContextualListMenu.h"

namespace widgets {

using namespace vuxel;

void DropDownList::open(const Object& button) {
  setState([&](DropDownListState& now) { now = {true, anchorAt(button)}; });
}

Element DropDownList::renderList() {
  std::vector<PickerItem> items = props.items;
  for (PickerItem& item : items) {
    item.onSelect = [close = _close, select = item.onSelect] {
      close();
      select();
    };
  }
  return make<ContextualListMenu>({.items = std::move(items), .anchor = state.place, .onCancel = _close});
}

Element DropDownList::render() {
  constexpr double MARGIN = 10, ARROW = 20, ARROW_MARGIN = 7;
  const Element chosen = TextLabel({textLook(font().Body, theme().TextDefault), Size = WHOLE, Text = props.itemSelected,
                                    Padding = {MARGIN, 0, MARGIN + ARROW + ARROW_MARGIN, 0},
                                    TextXAlignment = Align::Start, TextEllipsis = true});
  const Element arrow = ImageLabel({Size = ARROW, At = {WHOLE - ARROW_MARGIN, HALF},
                                    Image = "UniApp/icons/dropdown_arrowDown", ImageColor = theme().IconDefault});
  return RoundButton(
      {.fill = theme().BackgroundDefault,
       .border = theme().SecondaryDefault,
       .attributes = {Size = {WHOLE, 38}, Activated = [this](const Object& button, const Input&) { open(button); },
                      props.attributes},
       .children = {{"Chosen", chosen}, {"Arrow", arrow}, {"List", state.isOpen ? renderList() : nothing}}});
}

}  // namespace widgets
