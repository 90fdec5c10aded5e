#pragma once

#include <vector>

#include "app/frame/TabBar.h"
#include "common/navigation/Page.h"

namespace app {

struct AppContainerProps {  // from the store
  Route route = {};
  int unreadConversations = 0;
  bool operator==(const AppContainerProps&) const = default;
};

// What can be seen of the app: its pages, and over them the tab bar, the central overlay and the toasts.
class AppContainer : public vuxel::Component<AppContainerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void activate(const Tab& tab);

  const Callback<void(const Tab&)> _activate = [this](const Tab& tab) { activate(tab); };
};

}  // namespace app
