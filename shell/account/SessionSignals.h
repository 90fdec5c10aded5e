#pragma once

#include "base/Signal.h"
#include "common/Ids.h"

namespace shell {

// What those who work for the signed-in user tell each other.
struct SessionSignals {
  Signal<const PlaceId&, bool> joined;  // a game; whether it succeeded
  Signal<const PlaceId&> voted;
  Signal<const AssetId&> worn, bought;
  Signal<> paid;  // in the console's store: the balances will change
};
SessionSignals& sessionSignals();  // the same for the whole run

}  // namespace shell
