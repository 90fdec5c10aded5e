#pragma once

#include <functional>

#include "engine/Owner.h"

class Json;
namespace kelta {
class Store;
}

namespace app {

// Takes the host's navigation events, links from outside the app and the device's back button to their pages. What
// leads into the app waits until somebody is signed in; of several the last one counts.
class NavigationEventReceiver : public Owner {
 public:
  explicit NavigationEventReceiver(kelta::Store& store);

 private:
  bool isOpen() const;  // for somebody who is signed in
  void enter(std::function<void()> navigate);
  void openDestination(const Json& detail);
  void goBack();

  kelta::Store& _store;
  std::function<void()> _waiting;
};

}  // namespace app
