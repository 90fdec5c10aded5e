#pragma once

#include "base/Arguments.h"

namespace kelta {
class Store;
}

namespace thunks {

void CloseCentralOverlay(kelta::Store& store);
void CloseQuestion(kelta::Store& store, const Shared<Arguments>& question);  // if it is still the one that is open

}  // namespace thunks
