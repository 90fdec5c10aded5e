#pragma once

namespace kelta {
class Store;
}

namespace thunks {

// Log-out: everything in the store but what it says of the screen and of signing in is back at its start. Does nothing
// while the host drives the sign-in.
void ClearUserSpecificData(kelta::Store& store);

}  // namespace thunks
