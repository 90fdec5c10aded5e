#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "common/SharedNames.h"
#include "shell/packages/Package.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetPackages {
  static constexpr std::string_view type = "SetPackages";
  Shared<PackageShelf> shelf;
};
struct ShowLatestPackages {
  static constexpr std::string_view type = "ShowLatestPackages";
};
struct SetPackageOwned {
  static constexpr std::string_view type = "SetPackageOwned";
  AssetId packageId;
};
struct SetPackageParts {
  static constexpr std::string_view type = "SetPackageParts";
  AssetId packageId;
  std::vector<AssetId> parts;
  std::string description = {};  // "": it stays as it is
};
struct DrawOwnPicture {  // the site makes a new one
  static constexpr std::string_view type = "DrawOwnPicture";
};
struct SetOwnPicture {
  static constexpr std::string_view type = "SetOwnPicture";
  std::string address;  // "": none came, and the old one stays
};

}  // namespace shell::actions
