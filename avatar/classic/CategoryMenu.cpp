#include "avatar/classic/CategoryMenu.h"

#include "avatar/classic/slices.h"
#include "avatar/pages/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

namespace {

std::string iconOf(const Category& category, bool isOpen) {
  return "AE/Icons/" + category.icon + (isOpen ? "-on" : "");
}

}  // namespace

void CategoryMenu::mapState(const kelta::State& store, Props& props) {
  props.category = openPlace(store, PageTable::Classic).category;
  props.isOpen = store[slices::ClassicMenus].areCategoriesOpen;
}

Element CategoryMenu::renderWheel() const {
  constexpr double WHEEL = 44;
  const std::vector<Category>& categories = categoriesOf(PageTable::Classic);
  const double part = 360.0 / static_cast<double>(categories.size());
  const Category& open = categoryAt(PageTable::Classic, {props.category, 0});
  const auto unfold = [this] { dispatch(actions::SetCategoryMenuOpen{true}); };
  return ImageButton(
      {Size = SIZE, PressTint = false, Activated = unfold},
      {{"Wheel", ImageLabel({Size = WHEEL, At = HALF, Image = "AE/Graphic/nav-wheel", ImageColor = theme().Divider})},
       {"Part", ImageLabel({Size = WHEEL, At = HALF, Rotation = part * (props.category - 1),
                            Image = "AE/Graphic/nav-highlight", ImageColor = theme().TextEmphasis})},
       {"Icon", ImageLabel({Size = 24, At = HALF, Image = iconOf(open, true), ImageColor = theme().TextEmphasis})}});
}

Element CategoryMenu::renderCategory(int number, double width) const {
  const Category& category = categoryAt(PageTable::Classic, {number, 0});
  const bool isOpen = number == props.category;
  const Color& color = isOpen ? theme().TextEmphasis : theme().TextDefault;
  const auto select = [this, number] {
    if (number != props.category) props.onSelected(number);
    dispatch(actions::SetCategoryMenuOpen{false});
  };
  return ImageButton(
      {Size = {width, WHOLE}, PressTint = false, Activated = select},
      {{"Icon", ImageLabel({Size = 24, At = {HALF, 8}, Image = iconOf(category, isOpen), ImageColor = color})},
       {"Label", TextLabel({fittingLook(font().Footer, color), Text = text(category.title), At = {HALF, WHOLE - 6},
                            Size = {WHOLE - 2, 16}, MinTextSize = 8})}});
}

Element CategoryMenu::render() {
  const int count = static_cast<int>(categoriesOf(PageTable::Classic).size());
  Children categories;
  for (int number = 1; number <= count; ++number)
    categories.push_back({std::to_string(number), renderCategory(number, props.width / count)});
  const auto& unfolded = _unfolded.to(props.isOpen ? 1 : 0);
  const double more = props.width - SIZE;
  return Frame({Size = unfolded.map([more](double now) { return Length2(SIZE + more * now, SIZE); }), Active = true,
                BackgroundColor = theme().BackgroundUIDefault, ClipsDescendants = true},
               {{"Categories", Row({Size = {props.width, SIZE}, Visible = props.isOpen}, std::move(categories))},
                {"Open", props.isOpen ? nothing : renderWheel()}});
}

}  // namespace avatar
