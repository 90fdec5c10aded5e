#pragma once

#include "engine/Owner.h"

namespace kelta {
class Store;
}

namespace app {

// Takes the host's navigation events, links from outside the app and the device's back button to their pages.
class NavigationEventReceiver : public Owner {
 public:
  explicit NavigationEventReceiver(kelta::Store& store);

 private:
  void goBack();

  kelta::Store& _store;
};

}  // namespace app
