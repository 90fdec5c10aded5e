#include "avatar/classic/CategoryMenu.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "avatar/classic/look.h"
#include "avatar/classic/slices.h"
#include "avatar/pages/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace avatar {

using namespace vuxel;

void CategoryMenu::mapState(const kelta::State& store, Props& props) {
  props.category = openPlace(store, PageTable::Classic).category;
  props.isOpen = store[slices::ClassicMenus].areCategoriesOpen;
}

Element CategoryMenu::renderWheel() const {
  constexpr double WHEEL = 48;
  const std::vector<Category>& categories = categoriesOf(PageTable::Classic);
  const double part = 360.0 / static_cast<double>(categories.size());
  const Category& open = categoryAt(PageTable::Classic, {props.category, 0});
  const auto unfold = [this] { dispatch(actions::SetCategoryMenuOpen{true}); };
  return ImageButton(
      {Size = {FOLDED, HEIGHT}, PressTint = false, Activated = unfold},
      {{"Wheel", ImageLabel({Size = WHEEL, At = HALF, Image = "AE/Graphic/nav-wheel", ImageColor = theme().Divider})},
       {"Part", ImageLabel({Size = WHEEL, At = HALF, Rotation = part * (props.category - 1),
                            Image = "AE/Graphic/nav-highlight", ImageColor = theme().TextEmphasis})},
       {"Icon", ImageLabel({Size = 24, At = HALF, Image = iconOf(open, true), ImageColor = theme().TextEmphasis})}});
}

// All names are as large as there is room for them, and a longer one gets more of it.
Children CategoryMenu::renderCategories() const {
  constexpr double MARGIN = 3;
  const Attributes look = textLook(font().Footer, theme().TextDefault);
  const std::vector<Category>& categories = categoriesOf(PageTable::Classic);
  std::vector<double> widths;
  for (const Category& category : categories)
    widths.push_back(TextUtility::GetTextWidth(text(category.title), *look.get(Font), *look.get(TextSize)) + 1);
  const double count = static_cast<double>(categories.size()), all = std::reduce(widths.begin(), widths.end());
  const double room = props.width - 2 * MARGIN * count, scale = std::min(room / all, 1.0);
  Children buttons;
  for (std::size_t i = 0; i < categories.size(); ++i) {
    const double width = scale * widths[i] + (room - scale * all) / count + 2 * MARGIN;
    const int number = static_cast<int>(i) + 1;
    buttons.push_back({std::to_string(number), renderCategory(number, width, std::floor(scale * *look.get(TextSize)))});
  }
  return buttons;
}

Element CategoryMenu::renderCategory(int number, double width, double textSize) const {
  const Category& category = categoryAt(PageTable::Classic, {number, 0});
  const auto select = [this, number] {
    if (number != props.category) props.onSelected(number);
    dispatch(actions::SetCategoryMenuOpen{false});
  };
  return ImageButton({Size = {width, WHOLE}, PressTint = false, Activated = select},
                     signOf(category, text(category.title), number == props.category, {TextSize = textSize}));
}

Element CategoryMenu::render() {
  const auto& unfolded = _unfolded.to(props.isOpen ? 1 : 0);
  const double more = props.width + END - FOLDED;  // the round end is out of sight then
  const auto bar = [](const char* image, const Color& color) {
    return ImageLabel({Position = {-1, 0}, Size = {WHOLE + 1, WHOLE}, Image = image, SliceCenter = Rect(1, 1, 2, 59),
                       ImageColor = color});
  };
  return Frame({Size = unfolded.map([more](double now) { return Length2(FOLDED + more * now, HEIGHT); }), Active = true,
                ClipsDescendants = true},
               {{"Ground", bar("AE/Graphic/gr-phone-primary-nav", theme().BackgroundUIDefault)},
                {"Border", bar("AE/Graphic/gr-phone-primary-nav-border", theme().Divider)},
                {"Categories", Row({Size = {props.width, HEIGHT}, Visible = props.isOpen}, renderCategories())},
                {"Open", props.isOpen ? nothing : renderWheel()}});
}

}  // namespace avatar
