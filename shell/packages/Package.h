#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/Shared.h"
#include "common/Ids.h"

namespace shell {

// A body, or what one wears, that is sold and worn as a whole.
struct Package {
  AssetId id;
  std::string name = {}, description = {};
  std::optional<int> price = {};    // in Tokka, 0: free; none: not for sale
  std::vector<AssetId> parts = {};  // the lowest first; none: they are not known
  std::string productId = {}, sellerId = {};
  bool operator==(const Package&) const = default;

  std::string shortName() const;  // up to its ":"; while rendering
  std::string picture() const;    // its address
  std::string storePage() const;  // of the two that the console itself sells; "" for the others
};

// What somebody can wear or buy, and what they have of it.
struct PackageShelf {
  std::vector<Shared<Package>> packages = {};  // first what the console sells, then what else they own
  std::set<AssetId> owned = {};
  bool hasCatalog = true;  // else what is sold is still to come
  bool operator==(const PackageShelf&) const = default;

  Shared<Package> find(const AssetId& id) const;  // null for an unknown one
};

}  // namespace shell
