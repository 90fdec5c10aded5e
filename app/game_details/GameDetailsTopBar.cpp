#include "app/game_details/GameDetailsTopBar.h"

#include <algorithm>

#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/BarSizes.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

void GameDetailsTopBar::mapState(const kelta::State& store, Props& props) {
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
  props.isFirst = std::ranges::count(*currentRoute(store), AppPage::GameDetail, &PageInfo::name) <= 1;
}

double GameDetailsTopBar::height(const kelta::State& store) {
  return store[slices::TopBar].statusBarHeight + Constants::TOP_BAR_SIZE;
}

void GameDetailsTopBar::leave() {
  const bool isAndroid = engine::current().host().device.kind == engine::Platform::Android;
  isAndroid ? dispatch(thunks::NavigateBackUp) : dispatch(thunks::NavigateBack);
}

Element GameDetailsTopBar::render() {
  constexpr double BAR = Constants::TOP_BAR_SIZE, BUTTON = 36, MARGIN = 15;
  const char* const icon = props.isFirst ? "UniApp/icons/navigation/close" : "UniApp/icons/navigation/pushBack";
  return Frame({Size = {WHOLE, props.statusBarHeight + BAR}, Padding = {0, props.statusBarHeight, 0, 0},
                BackgroundColor = props.background, Active = props.background.transparency == 0},
               {{"Back", ImageButton({Size = BUTTON, Position = {MARGIN, (BAR - BUTTON) / 2}, Image = icon,
                                      ImageColor = theme().SystemPrimaryDefault, Activated = [this] { leave(); }})}});
}

}  // namespace app
