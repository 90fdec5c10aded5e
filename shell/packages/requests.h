#pragma once

#include <vector>

#include "base/Promise.h"
#include "common/SharedNames.h"
#include "shell/packages/Package.h"

class Networking;

SHARED_NAMES(shell)

namespace shell::requests {

Promise<std::vector<Package>> GetConsolePackages(const Networking& networking);  // for sale on the console
Promise<std::vector<Package>> GetOwnedPackages(const Networking& networking, UserId userId);
Promise<std::vector<AssetId>> GetPackageParts(const Networking& networking, AssetId packageId);
// With its parts, and what else the lists do not tell.
Promise<Package> CompletePackage(const Networking& networking, Package package);

Promise<bool> PurchasePackage(const Networking& networking, Package package);        // false: the service refused
Promise<std::string> GetAvatarPicture(const Networking& networking, UserId userId);  // "" while it is not drawn

}  // namespace shell::requests
