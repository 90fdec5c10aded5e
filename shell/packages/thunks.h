#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"
#include "shell/packages/requests.h"

SHARED_NAMES(shell)

namespace shell::thunks {

extern const Fetch<Done(Session&)> FetchPackages;

// Fails if nothing came of it, and takes its turn while another package is being bought. What they pay is the price
// that they have confirmed.
extern const Fetch<Done(Session&, AssetId packageId, std::optional<int> price)> BuyPackage;

Promise<Done> WearPackage(Session& session, AssetId packageId);   // the last wish counts, and only that can fail
Promise<Done> AskWhoseItIs(Session& session, AssetId packageId);  // they may have bought it on another device

Promise<Done> RedrawOwnPicture(Session& session);  // once they have changed how they look
Promise<Done> FetchOwnLook(Session& session);      // which may have changed on another device

}  // namespace shell::thunks
