#pragma once

#include "base/Promise.h"
#include "common/SharedNames.h"

SHARED_NAMES(app)

namespace kelta {
class Store;
}

namespace app::thunks {

// Takes whoever is signed in from the present page into the app, and everybody else to the page where one signs in.
Promise<Done> LaunchAppParallel(kelta::Store& store);

}  // namespace app::thunks
