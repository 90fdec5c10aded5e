/*
 * Turns a screen's requests into actions and sends them with its own route as the sender, so the
 * receiver can judge where they come from.
 */
#include "packages/navigation/Navigation.h"

namespace navigation {

void Navigation::push(std::string routeName, Params params) const {
  _act(_route, {Action::Kind::Push, {{std::move(routeName), std::move(params)}}});
}

void Navigation::navigate(std::string routeName, Params params) const {
  _act(_route, {Action::Kind::Navigate, {{std::move(routeName), std::move(params)}}});
}

void Navigation::goBack() const { _act(_route, {Action::Kind::GoBack}); }

// Focus needs the whole chain: inside an unfocused place nothing is focused.
Navigation Navigation::inside(Shared<Route> route, int index) const {
  return {std::move(route), index, _isFocused && index == _route->index, _act};
}

}  // namespace navigation
