#pragma once

#include "base/Signal.h"
#include "common/navigation/Page.h"
#include "packages/navigation/AppContainer.h"

namespace app {

struct RootNavigatorProps {
  Route route = {};        // the current one
  bool keepsTabs = false;  // below a route that begins with no tab
  bool operator==(const RootNavigatorProps&) const = default;
};

// The current route as screens that lie on each other: the tabs at the bottom, and each further page slides up over the
// one before. It only follows the store, where everybody else reads where the app is.
class RootNavigator : public vuxel::Component<RootNavigatorProps> {
  void init() override { _start = _navigator.after(_navigator.start(), reset()); }
  vuxel::Element render() override;
  void didUpdate(const Props&, const vuxel::NoState&) override { _actions.fire(reset()); }
  navigation::Action reset() const;  // to the route of the store

  static navigation::Navigator makeNavigator();

  const navigation::Navigator _navigator = makeNavigator();
  Shared<navigation::Route> _start;
  Signal<const navigation::Action&> _actions;
  const Callback<vuxel::Element(vuxel::Element)> _inLayer = [](vuxel::Element screens) {
    return vuxel::ScreenLayer({}, {{"Pages", std::move(screens)}});
  };
};

}  // namespace app
