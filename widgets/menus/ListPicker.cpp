#include "widgets/menus/ListPicker.h"

#include "common/configuration/Features.h"
#include "common/style/AppStyleProvider.h"
#include "packages/vuxel/Pointer.h"
#include "widgets/frames/Line.h"
#include "widgets/grids/addCell.h"
#include "widgets/menus/MenuList.h"

namespace widgets {

using namespace vuxel;

namespace {

struct ListPickerItemProps {
  PickerItem item = {};
  bool separatorEnabled = false;
  bool operator==(const ListPickerItemProps&) const = default;
};

class ListPickerItem : public Component<ListPickerItemProps> {
  Element render() override {
    constexpr double MARGIN = 20, ICON = 20, INSET = 17;
    const bool hasIcon = !props.item.displayIcon.empty() || !flags::ListPickerIconNotNeeded();
    const double left = hasIcon ? MARGIN + ICON + MARGIN : MARGIN;
    const Element icon = ImageLabel(
        {Size = ICON, At = {MARGIN, HALF}, Image = props.item.displayIcon, ImageColor = theme().IconDefault});
    const Element label = TextLabel({textLook(font().Body, theme().TextDefault), Text = props.item.text,
                                     TextWrap = true, TextXAlignment = Align::Start, Size = {WHOLE, 0},
                                     FitContent = Axis::Y, Padding = {left, INSET, MARGIN, INSET}});
    const Element line = Line({Position = {left, WHOLE - 1}, Size = {WHOLE - left, 1}});
    return ImageButton(
        {_pointer.follow(), Size = {WHOLE, 0}, FitContent = Axis::Y,
         BackgroundColor = _pointer.isPressed() ? theme().BackgroundOnPress : Color(Color(), 1),
         Activated = [this] { props.item.onSelect(); }},
        {{"Text", label}, {"Icon", hasIcon ? icon : nothing}, {"Divider", props.separatorEnabled ? line : nothing}});
  }
  Pointer _pointer{*this};
};

}  // namespace

Element ListPicker(const std::vector<PickerItem>& items, double maxHeight) {
  constexpr double ROW = 54;
  Children rows;
  for (const PickerItem& item : items) {
    const bool isLast = rows.size() + 1 == items.size();
    addCell(rows, rows.size(), {item.text, make<ListPickerItem>({.item = item, .separatorEnabled = !isLast})},
            {Size = {WHOLE, 0}, FitContent = Axis::Y});
  }
  return Column({BackgroundColor = theme().BackgroundUIDefault},
                {{"Rows", make<MenuList>({.rows = std::move(rows), .rowHeight = ROW, .maxHeight = maxHeight})}});
}

}  // namespace widgets
