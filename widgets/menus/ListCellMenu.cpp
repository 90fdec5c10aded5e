#include "widgets/menus/ListCellMenu.h"

#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "packages/vuxel/Pointer.h"
#include "widgets/menus/MenuList.h"

namespace widgets {

using namespace vuxel;

namespace {

struct ListCellProps {
  CellItem item = {};
  bool operator==(const ListCellProps&) const = default;
};

class ListCell : public Component<ListCellProps> {
  Element render() override {
    constexpr double ICON = 36, GAP = 10, LEFT = GAP + ICON + GAP, INSET = 22, ICON_INSET = 15, TEXT = 23;
    const auto& looks = appTheme().ContextualMenu;
    const auto& [text, displayIcon, isChecked, isDisabled, onActivated] = props.item;
    const bool isPressed = _pointer.isPressed() && (isChecked || !isDisabled);
    const Element icon =
        ImageLabel({Size = ICON, Position = {GAP, ICON_INSET}, Image = displayIcon,
                    ImageColor = isChecked ? looks.OnIcon : looks.Icon,
                    ImageTransparency = isDisabled && !isChecked ? looks.DisabledIconTransparency : 0.0});
    const Element label = TextLabel(
        {Text = text, TextSize = TEXT, Font = looks.Title.Font, TextColor = looks.Title.Color,
         TextTransparency = isDisabled ? looks.DisabledTitleTransparency : 0.0, TextWrap = true,
         TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {LEFT, INSET, GAP, INSET}});
    return ImageButton({_pointer.follow(), Size = {WHOLE, 0}, FitContent = Axis::Y,
                        BackgroundColor = isPressed ? looks.OnPress : Color(Color(), 1),
                        Activated = [this] { props.item.onActivated(); }},
                       {{"Text", label}, {"Icon", icon}});
  }
  Pointer _pointer{*this};
};

}  // namespace

Element ListCellMenu(const std::vector<CellItem>& items, const Attributes& attributes) {
  constexpr double ROW = 66;
  Children rows;
  for (const CellItem& item : items) {
    const std::string place = std::to_string(rows.size());
    if (!rows.empty())
      rows.push_back(
          {"Divider" + place, Frame({Size = {WHOLE, 1}, BackgroundColor = appTheme().ContextualMenu.Divider})});
    rows.push_back({place, make<ListCell>({.item = item})});
  }
  return ImageLabel(
      {buttonFill(appTheme().ContextualMenu.Background), Size = {WHOLE, 0}, FitContent = Axis::Y, attributes},
      {{"Rows", make<MenuList>({.rows = std::move(rows), .rowHeight = ROW})}});
}

}  // namespace widgets
