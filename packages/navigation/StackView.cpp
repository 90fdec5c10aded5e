/*
 * Shows the screens of a stack and moves the top one in or out when the route changes.
 * `willUpdate` compares the old top with the new one, starts the motor and keeps a route that has
 * left the stack in the state. The motor drives `_way`, from which `render` has derived positions
 * and shades, and `arrived` drops the kept routes at the end. The stack must hold at least one
 * route, as its last one is read unchecked.
 */
#include "packages/navigation/StackView.h"

#include <algorithm>

namespace navigation {

using namespace vuxel;

const Screen* StackView::screenOf(const Route& route) const {
  return std::get_if<Screen>(props.navigator->find(route.routeName));
}

void StackView::willUpdate(const Props& next) {
  const std::vector<Shared<Route>>& before = props.at.route().routes;
  const std::vector<Shared<Route>>& after = next.at.route().routes;
  const int top = after.back()->key;
  // With the same top, only something below or inside it can have changed, so nothing moves.
  if (top == before.back()->key) return;
  const auto holds = [](const std::vector<Shared<Route>>& routes, int key) {
    return std::ranges::any_of(routes, [key](const Shared<Route>& route) { return route->key == key; });
  };
  // A top that was there before means going back: from keys 1, 2, 3 to 1, 2 the top 2 is known,
  // while in 1, 2, 3, 4 the top 4 is new.
  const bool isBack = holds(before, top);
  const auto isStill = [this](const Route& route) {
    const Screen* const screen = screenOf(route);
    return screen && !screen->moves;
  };
  // The screen that would move decides: the old top on the way back, else the new one.
  if (isStill(isBack ? *before.back() : *after.back())) {
    _motor.reset(1);
    return arrived();
  }
  // Going back while the screen still comes in leaves the motor where it is, so that it turns
  // round at, say, 0.4 and does not jump to 1 first.
  const bool turnsRound = isBack && state.isMoving && !state.leaving;
  if (!turnsRound) {
    _motor.reset(isBack ? 1 : 0);
    _way.set(isBack ? 1 : 0);
  }
  _motor.setGoal(isBack ? 0 : 1);
  // An old top that is still on the stack is drawn with its routes and needs no keeping.
  const Shared<Route> gone = holds(after, before.back()->key) ? nullptr : before.back();
  setState([&](StackViewState& now) {
    const bool staysBelow = !isBack && gone && !isStill(*gone);
    now = {.isMoving = true, .leaving = isBack ? gone : nullptr, .covered = staysBelow ? gone : nullptr};
  });
}

void StackView::arrived() {
  _way.set(1);  // for the screen that is now in front
  setState([](StackViewState& now) { now = {}; });
}

Element StackView::render() {
  struct Seen {
    Shared<Route> route;
    int index = 0;
  };
  std::vector<Seen> all;
  for (const Shared<Route>& route : props.at.route().routes) all.push_back({route, static_cast<int>(all.size()) + 1});
  if (state.leaving) all.push_back({state.leaving, static_cast<int>(all.size()) + 1});
  // Goes just under the front, with place 0, as it has none on the stack any more.
  if (state.covered) all.insert(all.end() - 1, {state.covered});

  const StackOptions& options = *props.navigator->stack;
  const auto belowOf = [&](const Seen& seen) {
    const Screen* const screen = screenOf(*seen.route);
    return !options.overlayTransparency ? Below::Hidden : screen ? screen->below : Below::Shaded;
  };
  std::size_t lowest = all.size() - 1;  // of those in sight
  // A front on the move does not cover everything yet, so the one under it is in sight too.
  if (lowest > 0 && state.isMoving) --lowest;
  while (lowest > 0 && belowOf(all[lowest]) != Below::Hidden) --lowest;
  Children screens;
  for (std::size_t i = 0; i < all.size(); ++i) {
    const auto& [route, index] = all[i];
    const bool isFront = i + 1 == all.size();
    const Below below = belowOf(all[i]);
    if (i > lowest && options.overlayTransparency && below != Below::InUse) {  // it also keeps the touches
      const double most = below == Below::Hidden ? 1 : *options.overlayTransparency;
      // With `most` 0.4 and `way` 0.5 the front's shade has 1 - 0.6 * 0.5 = 0.7; that of a covered
      // screen fades out as the front comes in. Where `most` is 1 the shade stays invisible.
      const auto shade = [most, isFront, isGoing = route == state.covered](double way) {
        return 1 - (1 - most) * (isFront ? way : isGoing ? 1 - way : 1);
      };
      screens.push_back(
          {"Overlay" + std::to_string(route->key),
           Frame({Size = WHOLE, Active = true, BackgroundColor = Color(), BackgroundTransparency = _way.map(shade)})});
    }
    const auto placeAt = [isModal = options.modal](double way) {
      return isModal ? Length2(0, 0, 1 - way, 0) : Length2(1 - way, 0, 0, 0);
    };
    const Attributes place = isFront ? Attributes{Position = _way.map(placeAt)} : Attributes{};
    const Element screen =
        viewOf(*props.navigator->find(route->routeName), props.at.inside(route, index), options.topBar);
    // Named by key, since the same route name may lie on the stack twice.
    screens.push_back({std::to_string(route->key),
                       Frame({place, Size = WHOLE, Visible = i >= lowest}, {{route->routeName, screen}})});
  }
  // What comes from the side must not be seen there; what comes from below may reach under the device's own bar.
  return Frame({Size = WHOLE, ClipsDescendants = !options.modal}, std::move(screens));
}

}  // namespace navigation
