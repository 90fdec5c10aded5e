#include "shell/packages/Package.h"

#include <algorithm>

#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"

namespace shell {

std::string Package::shortName() const {
  return name.empty() ? text("Shell.UnknownWord") : name.substr(0, name.find(':'));
}

std::string Package::picture() const {
  return Url().GAME_ASSET_URL + "Thumbs/Asset.ashx?width=420&height=420&assetId=" + encodeUri(id);
}

std::string Package::storePage() const {
  if (id == AssetId("807301633")) return "899a379d-0a66-4b07-8bcd-29b1e38699ba";  // the boy whom everybody can start as
  if (id == AssetId("807340263")) return "7dba5b02-02be-4442-814e-9b9ebf6d66bf";  // the girl
  return {};
}

Shared<Package> PackageShelf::find(const AssetId& id) const {
  const auto found = std::ranges::find(packages, id, [](const Shared<Package>& package) { return package->id; });
  return found == packages.end() ? nullptr : *found;
}

}  // namespace shell
