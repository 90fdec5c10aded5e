/*
 * Holds the current route tree and replaces it as the navigator answers actions. Actions from
 * screens must first pass the check for an active sender, while external ones go straight to the
 * navigator.
 */
#include "packages/navigation/AppContainer.h"

#include "packages/navigation/NavigatorView.h"

namespace navigation {
namespace {

// Compares by pointer while following the shown path down, so a route that an earlier action
// replaced no longer counts.
bool isActive(const Shared<Route>& wanted, const Shared<Route>& in) {
  return in == wanted || (in->index > 0 && isActive(wanted, in->routes[static_cast<std::size_t>(in->index - 1)]));
}

}  // namespace

void AppContainer::init() {
  setState(&AppContainerState::route, props.start ? props.start : props.navigator.start());
  connect();
}

vuxel::Element AppContainer::render() {
  const vuxel::Element screens = viewOf(props.navigator, Navigation(state.route, 1, true, _act));
  return props.wrap ? props.wrap(screens) : screens;
}

void AppContainer::didUpdate(const Props& previous, const AppContainerState&) {
  if (props.externalActions != previous.externalActions) connect();
}

void AppContainer::connect() {
  _listening = {};
  if (props.externalActions) _listening = props.externalActions->connect([this](const Action& action) { act(action); });
}

void AppContainer::act(const Shared<Route>& from, const Action& action) {
  if (isActive(from, state.route)) act(action);
}

void AppContainer::act(const Action& action) {
  const Shared<Route> next = props.navigator.after(state.route, action);
  // Null on going back means that there is nothing to go back to; for other kinds it throws.
  if (!next && action.kind != Action::Kind::GoBack)
    throw Error("No navigator has a route " + action.places[0].routeName);
  if (!next || next == state.route) return;
  // Kept for the callback, as `setState` replaces it.
  const Shared<Route> previous = state.route;
  setState([&](AppContainerState& now) { now.route = next; });
  props.onNavigationStateChange(*previous, *next);
}

}  // namespace navigation
