#pragma once

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/packages/Package.h"

SHARED_NAMES(shell)

namespace avatar {
struct Avatar;
}

namespace shell {

// What is shown changes only by what the person does. A newer list waits until they come back.
struct Packages {
  Shared<PackageShelf> latest = {}, shown = {};  // null: not loaded
  int purchases = 0;                             // a list that was asked for before one is out of date
  std::string picture = {};                      // of how they look; "": none yet
  bool isBeingDrawn = false;                     // a new one
  bool operator==(const Packages&) const = default;

  Shared<PackageShelf> shelfOf(const AssetId& id) const;  // the newest that holds it; null for an unknown package
};

namespace slices {
extern const kelta::Slice<shell::Packages> Packages;
}

AssetId wornPackage(const kelta::State& state);  // "": none, or something besides
AssetId packageOf(const kelta::State& state, const Shared<avatar::Avatar>& avatar);

}  // namespace shell
