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
  vuxel::Element render() override;
  void didMount() override { follow(); }
  void didUpdate(const Props&, const vuxel::NoState&) override { follow(); }
  void follow();

  static navigation::Navigator makeNavigator();

  const navigation::Navigator _navigator = makeNavigator();
  Signal<const navigation::Action&> _actions;
  const Callback<vuxel::Element(vuxel::Element)> _inLayer = [](vuxel::Element screens) {
    return vuxel::ScreenLayer({}, {{"Pages", std::move(screens)}});
  };
};

}  // namespace app
