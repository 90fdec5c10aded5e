#pragma once

#include "engine/Owner.h"

class Networking;
namespace kelta {
class Store;
}

namespace app {

// Tells the presence service, now and then, on which page the user is, as long as there is input.
class AppPresence : public Owner {
 public:
  AppPresence(kelta::Store& store, const Networking& networking);

 private:
  void report(double frame);

  kelta::Store& _store;
  const Networking& _networking;
  const double _interval;  // in seconds; 0: never
  double _nextCheck = 0;
  bool _hasInput = false;
};

}  // namespace app
