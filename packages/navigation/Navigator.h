#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "base/Callback.h"
#include "packages/navigation/Route.h"
#include "packages/vuxel/Element.h"

namespace navigation {

class Navigation;

struct Header {  // what a top bar shows
  std::string title = {};
  Attributes titleStyle = {}, headerStyle = {};
  Callback<vuxel::Element(const Navigation&)> backButton = {};  // left out on a stack's first screen
  Callback<vuxel::Element(const Navigation&)> whole = {};       // in place of the bar; it brings its own height
};

enum class Below : std::uint8_t { Hidden, Shaded, InUse };  // what a screen does to the one below

struct Screen {
  Callback<vuxel::Element(const Navigation&)> render = {};
  Callback<Header(const Navigation&)> header = {};  // asked for by a stack with a top bar
  Below below = Below::Shaded;                      // in a stack that has a shade; in others it is hidden
  bool moves = true;                                // else a stack shows and hides it at once
  bool operator==(const Screen&) const = default;
};

struct StackOptions {
  std::string initialRouteName = {};
  bool topBar = false;
  bool modal = false;                              // screens come from below, not from the side
  std::optional<double> overlayTransparency = {};  // the screen below stays in sight, behind a shade of this kind
};

// Which screens there are and how one leads to another, without saying where anybody stands: that is a Route. Copies
// are one navigator.
class Navigator {
 public:
  Navigator() = default;
  explicit Navigator(struct NavigatorParts parts);  // throws without its initial route
  const NavigatorParts& operator*() const { return *_parts; }
  const NavigatorParts* operator->() const { return _parts.get(); }
  bool operator==(const Navigator&) const = default;

  Shared<Route> start() const;
  // Where an action leads: the same pointer when that changes nothing, null when it is not for this navigator. One that
  // is active inside it is asked first.
  Shared<Route> after(const Shared<Route>& route, const Action& action) const;

 private:
  std::shared_ptr<const NavigatorParts> _parts;
};

using Destination = std::variant<Screen, Navigator>;
using Destinations = std::vector<std::pair<std::string, Destination>>;  // by route name

struct NavigatorParts {
  Destinations routes;
  std::string initialRouteName;
  std::optional<StackOptions> stack;  // none: a switch

  const Destination* find(std::string_view routeName) const;
  bool leadsTo(std::string_view routeName) const;  // by itself, or by a navigator in it
};

// Screens lie on each other, and the covered ones stay as they are. `Push` lays one on top, `Navigate` goes back to one
// that lies there already or else lays it on top, `GoBack` takes the top one away. `Reset` lays all its places on the
// outermost stack; from the bottom on, those that lie there already stay as they are.
Navigator createStackNavigator(Destinations routes, StackOptions options);

// One of several at a time, like the pages of a tab bar. Each is made at its first visit and stays as it was left.
// `GoBack` leads to the initial one.
Navigator createSwitchNavigator(Destinations routes, std::string initialRouteName);

}  // namespace navigation
