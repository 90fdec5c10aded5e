#include "shell/packages/slices.h"

#include <algorithm>

#include "avatar/wardrobe/slices.h"
#include "shell/packages/actions.h"

namespace shell {

namespace {

Packages set(Packages packages, const actions::SetPackages& action) {
  packages.latest = action.shelf;
  if (!packages.shown || packages.shown->packages.empty() || !packages.shown->hasCatalog) packages.shown = action.shelf;
  return packages;
}
Packages show(Packages packages, const actions::ShowLatestPackages&) {
  packages.shown = packages.latest;
  return packages;
}
template <class Change>
void changeShelves(Packages& packages, const Change& change) {
  for (Shared<PackageShelf>* const shelf : {&packages.latest, &packages.shown}) {
    if (!*shelf) continue;
    PackageShelf next = **shelf;
    change(next);
    *shelf = share(std::move(next));
  }
}
Packages own(Packages packages, const actions::SetPackageOwned& action) {
  const Shared<PackageShelf> known = packages.shelfOf(action.packageId);
  changeShelves(packages, [&](PackageShelf& shelf) {
    shelf.owned.insert(action.packageId);
    if (known && !shelf.find(action.packageId)) shelf.packages.push_back(known->find(action.packageId));
  });
  ++packages.purchases;
  return packages;
}
Packages setParts(Packages packages, const actions::SetPackageParts& action) {
  changeShelves(packages, [&](PackageShelf& shelf) {
    for (Shared<Package>& package : shelf.packages) {
      if (package->id != action.packageId) continue;
      Package next = *package;
      next.parts = action.parts;
      if (!action.description.empty()) next.description = action.description;
      package = share(std::move(next));
    }
  });
  return packages;
}
Packages draw(Packages packages, const actions::DrawOwnPicture&) {
  packages.isBeingDrawn = true;
  return packages;
}
Packages setPicture(Packages packages, const actions::SetOwnPicture& action) {
  packages.isBeingDrawn = false;
  if (!action.address.empty()) packages.picture = action.address;
  return packages;
}

}  // namespace

Shared<PackageShelf> Packages::shelfOf(const AssetId& id) const {
  for (const Shared<PackageShelf>& shelf : {latest, shown}) {
    if (shelf && shelf->find(id)) return shelf;
  }
  return nullptr;
}

AssetId wornPackage(const kelta::State& state) { return packageOf(state, state[avatar::slices::Avatar]); }

AssetId packageOf(const kelta::State& state, const Shared<avatar::Avatar>& avatar) {
  if (!avatar) return {};
  const std::vector<AssetId> worn = avatar::allOf(*avatar->worn);
  const Packages packages = state[slices::Packages];
  for (const Shared<PackageShelf>& shelf : {packages.latest, packages.shown}) {  // one of them may lack its parts
    if (!shelf) continue;
    for (const Shared<Package>& package : shelf->packages) {
      if (!package->parts.empty() && std::ranges::is_permutation(package->parts, worn)) return package->id;
    }
  }
  return {};
}

const kelta::Slice<Packages> slices::Packages{"Packages", {}, set, show, own, setParts, draw, setPicture};

}  // namespace shell
