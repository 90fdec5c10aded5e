#pragma once

namespace kelta {
class Store;
}

namespace thunks {

void CloseCentralOverlay(kelta::Store& store);

}  // namespace thunks
