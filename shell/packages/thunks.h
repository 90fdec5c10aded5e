#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"
#include "shell/packages/requests.h"

SHARED_NAMES(shell)

namespace shell::thunks {

extern const Fetch<Done(Session&)> FetchPackages;

// Both fail if nothing came of it, and take their turn while another package is being worn or bought.
extern const Fetch<Done(Session&, AssetId packageId)> WearPackage, BuyPackage;

// They have changed how they look elsewhere, as in the avatar editor.
Promise<Done> FetchOwnLook(Session& session);

}  // namespace shell::thunks
