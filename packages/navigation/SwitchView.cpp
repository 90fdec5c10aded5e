/*
 * Shows the active route of a switch and keeps those visited earlier mounted but invisible.
 * `render` notes the active place before it draws, so a first visit is drawn at once.
 */
#include "packages/navigation/SwitchView.h"

namespace navigation {

using namespace vuxel;

Element SwitchView::render() {
  const Route& route = props.at.route();
  _visited.insert(route.index);
  Children screens;
  for (const int index : _visited) {
    const Shared<Route>& one = route.routes[static_cast<std::size_t>(index - 1)];
    screens.push_back(
        {one->routeName,
         Frame({Size = WHOLE, Visible = index == route.index},
               {{"Place", viewOf(*props.navigator->find(one->routeName), props.at.inside(one, index))}})});
  }
  return Frame({Size = WHOLE}, std::move(screens));
}

}  // namespace navigation
