#include "app/frame/TabBar.h"

#include <algorithm>

#include "common/overlay/DisplayOrder.h"
#include "common/screen/BarSizes.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/texts/NumericalBadge.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double MAX_BOTTOM_BAR_WIDTH = 600;
constexpr double ICON_SIZE = 36;
const Attributes BADGE_PLACE = {Position = {HALF + 14, HALF - 12}};  // on the icon's corner
}  // namespace

void TabBar::mapState(const kelta::State& store, Props& props) {
  props.isVisible = store[slices::TabBarVisible];
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalGuiInset];
}

Element TabBar::render() {
  const engine::Insets& inset = props.inset;
  const double width = props.screenSize.x - inset.left - inset.right;
  const double beside = std::max(width - MAX_BOTTOM_BAR_WIDTH, 0.0) / 2;
  Children tabs;
  for (const Tab& tab : props.items) tabs.push_back({std::string(toText(tab.page)), renderTab(tab)});
  const Element row = Frame({Size = {std::max(width - 2 * beside, 0.0), Constants::BOTTOM_BAR_SIZE},
                             Position = {inset.left + beside, 0}, Layout = Arrange::List, FillDirection = Axis::X},
                            std::move(tabs));
  // A layer ends above the inset, which is as high as the bar: it hangs over the edge.
  const Element bar = Frame({Position = {-inset.left, WHOLE}, Size = {props.screenSize.x, inset.bottom},
                             BackgroundColor = theme().NavigationBar, Active = true},
                            {{"Tabs", row}});
  return ScreenLayer({Enabled = props.isVisible, DisplayOrder = Constants::DisplayOrder::BottomBar}, {{"Bar", bar}});
}

Element TabBar::renderTab(const Tab& tab) {
  const bool isSelected = tab.page == props.selected;
  const Element icon = ImageLabel({Size = ICON_SIZE, At = HALF, Image = isSelected ? tab.iconOn : tab.iconOff,
                                   ImageColor = theme().SystemPrimaryDefault});
  return ImageButton({Size = {(1.0 / static_cast<double>(props.items.size())) * WHOLE, WHOLE}, PressTint = false,
                      Activated = [this, tab] { props.onActivated(tab); }},
                     {{"Icon", icon}, {"Badge", widgets::NumericalBadge(tab.badgeCount, BADGE_PLACE)}});
}

}  // namespace app
