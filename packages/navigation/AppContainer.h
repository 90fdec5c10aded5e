#pragma once

#include "base/Signal.h"
#include "packages/navigation/Navigation.h"
#include "packages/navigation/Navigator.h"
#include "packages/vuxel/Component.h"

namespace navigation {

struct AppContainerProps {
  Navigator navigator;                               // one for as long as this stands
  Shared<Route> start = {};                          // where it begins; none: at the navigator's initial route
  Signal<const Action&>* externalActions = nullptr;  // from outside the screens; they are never dropped
  Callback<void(const Route& previous, const Route& next)> onNavigationStateChange = {};
  Callback<vuxel::Element(vuxel::Element)> wrap = {};  // what stands around all screens, such as a screen layer
  bool operator==(const AppContainerProps&) const = default;
};

struct AppContainerState {
  Shared<Route> route = {};
  bool operator==(const AppContainerState&) const = default;
};

// Shows the screens of a navigator.
//
//   const Navigator navigator =
//       createStackNavigator({{"List", Screen{list}}, {"Channel", Screen{channel}}}, {.initialRouteName = "List"});
//   make<AppContainer>({.navigator = navigator})
//
//   context<Navigation>().push("Channel", {{"channelId", id}});                // in the list
//   const auto id = context<Navigation>().getParam<std::string>("channelId");  // in the channel
class AppContainer : public vuxel::Component<AppContainerProps, AppContainerState> {
  void init() override;
  vuxel::Element render() override;
  void didUpdate(const Props& previous, const AppContainerState&) override;

  void connect();
  void act(const Shared<Route>& from, const Action& action);
  void act(const Action& action);

  Connection _listening;
  const Navigation::Act _act = [this](const Shared<Route>& from, const Action& action) { act(from, action); };
};

}  // namespace navigation
