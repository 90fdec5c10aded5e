#pragma once

#include <string>
#include <string_view>

#include "base/Callback.h"
#include "packages/navigation/Route.h"

namespace navigation {

// What a screen and everything in it knows of its place: `context<Navigation>()`. Only the screen that is shown leads
// on: what a covered one asks for, or one that has just led elsewhere, is dropped.
class Navigation {
 public:
  using Act = Callback<void(const Shared<Route>& from, const Action&)>;
  Navigation() = default;
  Navigation(Shared<Route> route, int index, bool isFocused, Act act)
      : _route(std::move(route)), _index(index), _isFocused(isFocused), _act(std::move(act)) {}

  void push(std::string routeName, Params params = {}) const;
  void navigate(std::string routeName, Params params = {}) const;  // back to it if it is on the stack, else `push`
  void goBack() const;

  template <class T>
  T getParam(std::string_view name, T fallback = {}) const {
    const auto found = _route->params.find(name);
    const T* const value = found == _route->params.end() ? nullptr : found->second.template as<T>();
    return value ? *value : fallback;
  }
  bool isFocused() const { return _isFocused; }  // shown, and not covered
  int index() const { return _index; }           // its place in its navigator, from 1

  const Route& route() const { return *_route; }
  Navigation inside(Shared<Route> route, int index) const;  // of a route in this one
  bool operator==(const Navigation&) const = default;

 private:
  Shared<Route> _route;
  int _index = 0;
  bool _isFocused = false;
  Act _act;
};

}  // namespace navigation
