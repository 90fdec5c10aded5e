#include "widgets/top_bar/PageWithTopBar.h"

#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/top_bar/TopBar.h"

namespace widgets {

using namespace vuxel;

void PageWithTopBar::mapState(const kelta::State& store, Props& props) {
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

Element PageWithTopBar::render() {
  const bool hasButtons = !props.isPlain;
  const Element bar = make<TopBar>(
      {.showBuyTokka = hasButtons, .showNotifications = hasButtons, .showSearch = hasButtons && props.showSearch});
  const Attributes below = {Position = {0, props.topBarHeight}, Size = {WHOLE, WHOLE - props.topBarHeight}};
  return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault},
               {{"TopBar", bar}, {"Content", Frame(below, props.children)}});
}

}  // namespace widgets
