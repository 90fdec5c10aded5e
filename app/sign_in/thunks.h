#pragma once

#include "base/Promise.h"
#include "common/SharedNames.h"

SHARED_NAMES(app)

class Networking;
namespace kelta {
class Store;
}

namespace app::thunks {

// Takes whoever is signed in from the present page into the app, and everybody else to the page where one signs in.
Promise<Done> LaunchAppParallel(kelta::Store& store);

// Signs the user out, here and on the site, and leads to where one signs in. Nothing of the user is left.
Promise<Done> Logout(kelta::Store& store, const Networking& networking);

}  // namespace app::thunks
