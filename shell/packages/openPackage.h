#pragma once

#include "base/Promise.h"
#include "common/Ids.h"

class Session;

namespace shell {

// Shows a package, and sells it: what somebody has bought they wear at once.
Promise<Done> openPackage(Session& session, AssetId packageId);
Promise<Done> wearPackage(Session& session, AssetId packageId);  // tells if it can't be

}  // namespace shell
