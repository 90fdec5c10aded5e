#pragma once

#include "engine/Owner.h"

namespace kelta {
class Store;
}

namespace app {

// Asks the person when the host has a newer version of the app.
class AutoUpgradeEventReceiver : public Owner {
 public:
  explicit AutoUpgradeEventReceiver(kelta::Store& store);
};

}  // namespace app
