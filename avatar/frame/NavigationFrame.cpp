#include "avatar/frame/NavigationFrame.h"

#include "avatar/frame/FadingRow.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace avatar {

using namespace vuxel;

namespace {

struct MarkProps {
  double left = 0, width = 0;
  bool isArrow = false;
  bool operator==(const MarkProps&) const = default;
};

class Mark : public Component<MarkProps> {
  Element render() override {
    const Element line = Frame({Size = {WHOLE, 3}, At = {0, WHOLE}, BackgroundColor = theme().IconEmphasis});
    const Element arrow = ImageLabel({Size = {20, 8}, At = {HALF, WHOLE}, Image = "UniApp/graphic/triangle",
                                      ImageColor = theme().BackgroundContrast});
    return Frame({Position = _left.to(props.left).map([](double left) { return Length2(left, 0); }),
                  Size = _width.to(props.width).map([](double width) { return Length2(width, WHOLE); })},
                 {{"Shape", props.isArrow ? arrow : line}});
  }

  vello::Animated _left, _width;
};

std::vector<std::string> titlesOf(const std::vector<Category>& categories) {
  std::vector<std::string> titles;
  for (const Category& category : categories) titles.push_back(text(category.title));
  return titles;
}

struct HeldContent {
  Busy* busy = nullptr;
  bool operator==(const HeldContent&) const = default;
};

bool has(const std::vector<Category>& categories, int number) {
  return number >= 1 && number <= static_cast<int>(categories.size());
}

}  // namespace

std::unique_ptr<Busy::Guard> holdTabs(const ComponentBase& content) {
  const auto* const held = content.findContext<HeldContent>();
  return held ? held->busy->enter() : nullptr;
}

Element CategoryBar::render() {
  constexpr double BESIDE_TITLE = 10, BESIDE_MARK = 7.5;
  const double gap = props.isSecond ? 15 : 0;
  const Attributes look = textLook(font().Header2, theme().TextMuted);
  double left = props.isSecond ? 10 : 0;
  Children entries;
  MarkProps mark;
  for (int number = 1; number <= static_cast<int>(props.titles.size()); ++number) {
    const std::string& title = props.titles[static_cast<std::size_t>(number) - 1];
    const double width = TextUtility::GetTextWidth(title, *look.get(Font), *look.get(TextSize)) + 2 * BESIDE_TITLE;
    const bool isSelected = number == props.selected;
    entries.push_back(
        {std::to_string(number), TextButton({look, TextColor = isSelected ? theme().TextEmphasis : theme().TextMuted,
                                             Text = title, Position = {left, 0}, Size = {width, WHOLE},
                                             Activated = [this, number] { props.onSelected(number); }})});
    if (isSelected) mark = {left + BESIDE_MARK, width - 2 * BESIDE_MARK, props.hasArrow};
    left += width + gap;
  }
  entries.push_back({"Mark", mark.width > 0 ? make<Mark>(mark) : nothing});
  const double extent = left + (props.isSecond ? 10 - gap : 0);
  const Color& ground = props.isSecond ? theme().BackgroundContrast : theme().BackgroundDefault;
  return make<FadingRow>({.content = Frame({Size = {extent, HEIGHT}}, std::move(entries)),
                          .height = HEIGHT,
                          .ground = ground,
                          .left = mark.left,
                          .width = mark.width});
}

void NavigationFrame::swipe(Direction way, int fingers) {
  const int step = way == Direction::Left ? 1 : way == Direction::Right ? -1 : 0;
  const auto turn = _held.enter();
  if (!props.swipeNavigationEnabled || !turn || fingers != 1 || step == 0) return;
  const auto [category, tab] = props.place;
  const std::vector<Category>& categories = categoriesOf(props.table);
  if (tab != 0 && has(categories[static_cast<std::size_t>(category) - 1].tabs, tab + step))
    return props.onSelected({category, tab + step});
  if (has(categories, category + step)) props.onSelected({category + step, 0});
}

Element NavigationFrame::render() {
  const std::vector<Category>& categories = categoriesOf(props.table);
  const int category = props.place.category;
  const std::vector<Category>& tabs = categories[static_cast<std::size_t>(category) - 1].tabs;
  const Binding<double>& height = _tabsHeight.to(tabs.empty() ? 0 : CategoryBar::HEIGHT);
  const Element first = make<CategoryBar>({.titles = titlesOf(categories),
                                           .selected = category,
                                           .hasArrow = !tabs.empty() && props.place.tab != 0,
                                           .onSelected = [this](int number) {
                                             props.onSelected({number, 0});
                                           }});
  const Element second = make<CategoryBar>(
      {.titles = titlesOf(tabs), .selected = props.place.tab, .isSecond = true, .onSelected = [this](int number) {
         props.onSelected({props.place.category, number});
       }});
  const auto below = [](double tabsHeight) { return Length2(0, CategoryBar::HEIGHT + tabsHeight); };
  const auto rest = [](double tabsHeight) { return Length2(WHOLE, WHOLE - (CategoryBar::HEIGHT + tabsHeight)); };
  return Frame({Size = WHOLE},
               {{"Categories", first},
                {"Tabs", Frame({Position = {0, CategoryBar::HEIGHT}, ClipsDescendants = true,
                                BackgroundColor = theme().BackgroundContrast,
                                Size = height.map([](double now) { return Length2(WHOLE, now); })},
                               {{std::to_string(category), second}})},  // each category's row begins at its start
                {"Content", Frame({Position = height.map(below), Size = height.map(rest), ClipsDescendants = true,
                                   Swiped = [this](Direction way, int fingers) { swipe(way, fingers); }},
                                  {{"Inside", Provide(HeldContent{&_held}, {{"Open", props.content}})}})}});
}

}  // namespace avatar
