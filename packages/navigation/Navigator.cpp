/*
 * Computes route trees without changing the old ones: a step copies the nodes on the path to the
 * change and shares the rest. `after()` asks the active inner navigator first and then applies the
 * action to its own stack or switch. Its answer has three forms: null means not handled here, the
 * same pointer means nothing changed, and a new pointer is the next tree. `start()` builds the
 * first tree, on which `after()` then works.
 */
#include "packages/navigation/Navigator.h"

#include <algorithm>

#include "base/Error.h"

namespace navigation {
namespace {

using Kind = Action::Kind;
using Routes = std::vector<Shared<Route>>;

// Null both for an unknown name and for a plain screen.
const Navigator* navigatorAt(const NavigatorParts& parts, std::string_view routeName) {
  const Destination* const destination = parts.find(routeName);
  return destination ? std::get_if<Navigator>(destination) : nullptr;
}

// A new route that is a place, or a navigator that leads to it.
Shared<Route> made(const NavigatorParts& parts, const Place& place, int key) {
  if (parts.find(place.routeName) && !navigatorAt(parts, place.routeName)) {
    return share(Route{.routeName = place.routeName, .params = place.params, .key = key});
  }
  for (const auto& [name, destination] : parts.routes) {
    const Navigator* const inner = std::get_if<Navigator>(&destination);
    if (!inner || (name != place.routeName && !(*inner)->leadsTo(place.routeName))) continue;
    const Shared<Route> start = inner->start();
    const Shared<Route> there = inner->after(start, {Kind::Navigate, {place}});
    // `there` is null where the place names the navigator itself and nothing inside it; its start
    // is then taken.
    Route route = there ? *there : *start;
    // A tree from `start()` carries no name or key of its own, so the navigator around it gives
    // both.
    route.routeName = name;
    route.key = key;
    return share(std::move(route));
  }
  throw Error("There is no route " + place.routeName);
}

// A route that is there already, if it is the place or leads to it; else null.
Shared<Route> found(const NavigatorParts& parts, const Shared<Route>& route, const Place& place) {
  if (route->routeName != place.routeName) {
    const Navigator* const inner = navigatorAt(parts, route->routeName);
    return inner ? inner->after(route, {Kind::Navigate, {place}}) : nullptr;
  }
  // Empty parameters keep the old ones; different parameters make a copy with the same key.
  if (place.params.empty() || place.params == route->params) return route;
  Route changed = *route;
  changed.params = place.params;
  return share(std::move(changed));
}

Shared<Route> afterOnStack(const NavigatorParts& parts, const Shared<Route>& route, const Action& action) {
  Routes routes = route->routes;
  int lastKey = route->lastKey;
  // `lastKey` does not fall on a pop: after leaving the screen with key 2, the next one gets 3.
  const auto push = [&](const Place& place) { routes.push_back(made(parts, place, ++lastKey)); };
  switch (action.kind) {
    case Kind::GoBack:
      // The bottom route stays, and null passes the action to the navigator around this one.
      if (routes.size() == 1) return nullptr;
      routes.pop_back();
      break;
    case Kind::Push:
      if (!parts.leadsTo(action.places.at(0).routeName)) return nullptr;
      push(action.places[0]);
      break;
    case Kind::Navigate: {
      if (!parts.leadsTo(action.places.at(0).routeName)) return nullptr;
      // Pops from the top until a route is the place or leads to it. With plain screens A, B, C,
      // going to A leaves A alone; going to D empties the list, so the stack is restored and D
      // lands on top.
      Shared<Route> there;
      while (!routes.empty() && !(there = found(parts, routes.back(), action.places[0]))) routes.pop_back();
      if (there) {
        routes.back() = there;
      } else {
        routes = route->routes;
        push(action.places[0]);
      }
      break;
    }
    case Kind::Reset: {  // what is the same from the bottom on stays
      routes.clear();
      bool isSame = true;
      for (const Place& place : action.places) {
        const Shared<Route> before = routes.size() < route->routes.size() ? route->routes[routes.size()] : nullptr;
        // The same name with other parameters counts as different and is made anew with a new key.
        // Resetting plain screens A, B, C to A, D, C keeps A and makes D and C, as nothing above a
        // difference is reused.
        isSame = isSame && before && (before->routeName != place.routeName || before->params == place.params);
        const Shared<Route> there = isSame ? found(parts, before, place) : nullptr;
        isSame = there != nullptr;
        isSame ? routes.push_back(there) : push(place);
      }
      if (routes.empty()) push({parts.initialRouteName});
    }
  }
  if (routes == route->routes) return route;
  Route next = *route;
  next.index = static_cast<int>(routes.size());
  next.routes = std::move(routes);
  next.lastKey = lastKey;
  return share(std::move(next));
}

// Going back means going to the initial route, and push works like navigate. Only this switch's
// own routes are searched. With the first route as the initial one, going back from index 2 gives
// 1, and once more gives null.
Shared<Route> afterOnSwitch(const NavigatorParts& parts, const Shared<Route>& route, const Action& action) {
  if (action.kind == Kind::Reset) return nullptr;
  const Place place = action.kind == Kind::GoBack ? Place{parts.initialRouteName} : action.places.at(0);
  const auto isThere = [&place](const Shared<Route>& one) { return one->routeName == place.routeName; };
  const auto there = std::ranges::find_if(route->routes, isThere);
  if (there == route->routes.end()) return nullptr;
  const auto index = static_cast<int>(there - route->routes.begin()) + 1;
  if (action.kind == Kind::GoBack && index == route->index) return nullptr;

  const Shared<Route> changed = found(parts, *there, place);
  if (index == route->index && changed == *there) return route;
  Route next = *route;
  next.index = index;
  next.routes[static_cast<std::size_t>(index - 1)] = changed;
  return share(std::move(next));
}

}  // namespace

Navigator::Navigator(NavigatorParts parts) : _parts(share(std::move(parts))) {
  // Checked here so that `start()` is sure to set an index.
  if (!_parts->find(_parts->initialRouteName)) throw Error("There is no initial route " + _parts->initialRouteName);
}

Shared<Route> Navigator::start() const {
  Route route;
  for (const auto& [name, destination] : _parts->routes) {
    // A stack starts with its initial route alone, a switch with all of its routes. If the second
    // of three is initial, the index is 1 on a stack and 2 on a switch.
    if (!_parts->stack || name == _parts->initialRouteName) {
      route.routes.push_back(made(*_parts, {name}, ++route.lastKey));
    }
    if (name == _parts->initialRouteName) route.index = static_cast<int>(route.routes.size());
  }
  return share(std::move(route));
}

Shared<Route> Navigator::after(const Shared<Route>& route, const Action& action) const {
  const auto active = static_cast<std::size_t>(route->index - 1);
  const Navigator* const inner = navigatorAt(*_parts, route->routes[active]->routeName);
  // A reset is not passed inward; the navigator that is asked handles it itself.
  if (inner && action.kind != Kind::Reset) {
    if (const Shared<Route> there = inner->after(route->routes[active], action)) {
      if (there == route->routes[active]) return route;
      Route next = *route;
      next.routes[active] = there;
      return share(std::move(next));
    }
  }
  return _parts->stack ? afterOnStack(*_parts, route, action) : afterOnSwitch(*_parts, route, action);
}

const Destination* NavigatorParts::find(std::string_view routeName) const {
  const auto there = std::ranges::find(routes, routeName, &Destinations::value_type::first);
  return there == routes.end() ? nullptr : &there->second;
}

bool NavigatorParts::leadsTo(std::string_view routeName) const {
  return std::ranges::any_of(routes, [routeName](const auto& route) {
    const auto* const inner = std::get_if<Navigator>(&route.second);
    return route.first == routeName || (inner && (*inner)->leadsTo(routeName));
  });
}

// The reference points into the tree, so the root must be kept while it is used. An index of 0
// marks a screen and ends the descent.
const Route& activeScreen(const Route& route) {
  return route.index == 0 ? route : activeScreen(*route.routes[static_cast<std::size_t>(route.index - 1)]);
}

Navigator createStackNavigator(Destinations routes, StackOptions options) {
  // Copied out before `options` is moved.
  std::string initial = options.initialRouteName;
  return Navigator({std::move(routes), std::move(initial), std::move(options)});
}

Navigator createSwitchNavigator(Destinations routes, std::string initialRouteName) {
  // The empty braces leave `stack` unset, which `start()` and `after()` read as a switch.
  return Navigator({std::move(routes), std::move(initialRouteName), {}});
}

}  // namespace navigation
