#include "avatar/classic/CategoryTabs.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "avatar/classic/CategoryMenu.h"
#include "avatar/classic/look.h"
#include "avatar/frame/FadingRow.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double SMALLEST_TEXT = 10, BESIDE_TEXT = 4;

double widthOf(const std::string& name) {
  return TextUtility::GetTextWidth(name, *textLook(font().Footer, {}).get(Font), SMALLEST_TEXT) + 1;
}

}  // namespace

void CategoryTabs::mapState(const kelta::State& store, Props& props) {
  const Shared<Avatar>& avatar = store[slices::Avatar];
  props.isR6 = avatar && *avatar->type == RigType::R6;
}

std::vector<double> CategoryTabs::widthsFor(const std::vector<std::string>& names) const {
  constexpr double LEAST = 66, USUAL = 72, MARGIN = 10;
  const double page = props.width - MARGIN, usual = page / (std::round(page / USUAL) + 0.5);
  std::vector<double> widths;
  for (const std::string& name : names) widths.push_back(std::max({LEAST, usual, widthOf(name) + 2 * BESIDE_TEXT}));
  const double count = static_cast<double>(names.size());
  const double room = props.width - CategoryMenu::FOLDED, share = room / count;
  const double rest = std::max(room - std::reduce(widths.begin(), widths.end()), 0.0);
  const bool areEqual = std::ranges::max(widths) <= share;
  for (double& width : widths) width = areEqual ? share : width + rest / count;
  return widths;
}

Element CategoryTabs::render() {
  constexpr double FADE = 16, NEIGHBOUR = 32;  // as much of the tabs beside the open one shall be seen, too
  const std::vector<Category>& tabs = categoryAt(PageTable::Classic, {props.place.category, 0}).tabs;
  std::vector<std::string> names;
  for (const Category& tab : tabs) names.push_back(text(tab.shortTitle.empty() ? tab.title : tab.shortTitle));
  const std::vector<double> widths = widthsFor(names);
  double textSize = font().BaseSize * font().Footer.RelativeSize;  // in which all names fit
  for (std::size_t i = 0; i < names.size(); ++i)
    textSize = std::min(textSize, SMALLEST_TEXT * (widths[i] - 2 * BESIDE_TEXT) / widthOf(names[i]));

  const Element divider = Frame({Size = {1, 0.6 * WHOLE}, At = {0, HALF}, BackgroundColor = theme().Divider});
  Children entries;
  double left = 0, openLeft = 0, openWidth = 0;
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    const int number = static_cast<int>(i) + 1;
    const bool isOpen = number == props.place.tab, isUseless = props.isR6 && tabs[i].type == PageType::BodyStyle;
    const Color ground = isUseless ? Color(theme().UIDefault, isOpen ? 0 : 0.5)
                         : isOpen  ? theme().BackgroundDefault
                                   : theme().BackgroundUIDefault;
    const double under = i == 0 ? CategoryMenu::END : 0, width = widths[i] + under;
    Children sign = signOf(tabs[i], names[i], isOpen, {TextSize = textSize});
    sign.push_back({"Divider", i > 0 ? divider : nothing});
    const auto select = [this, number, isOpen] {
      if (!isOpen) props.onSelected(number);
    };
    entries.push_back(
        {std::to_string(number), ImageButton({Position = {left, 0}, Size = {width, WHOLE}, Padding = {under, 0, 0, 0},
                                              BackgroundColor = ground, PressTint = false, Activated = select},
                                             std::move(sign))});
    if (isOpen) openLeft = left, openWidth = width;
    left += width;
  }
  return make<FadingRow>({.content = Frame({Size = {left, CategoryMenu::HEIGHT}}, std::move(entries)),
                          .height = CategoryMenu::HEIGHT,
                          .ground = theme().BackgroundUIDefault,
                          .fade = FADE,
                          .left = openLeft - (CategoryMenu::END + NEIGHBOUR),
                          .width = openWidth + CategoryMenu::END + 2 * NEIGHBOUR});
}

}  // namespace avatar
