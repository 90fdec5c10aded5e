#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/Ids.h"
#include "common/http/PageCursor.h"

// One of the numbered pieces of a limited asset.
struct AssetCopy {
  std::string userAssetId = {};  // of this piece
  UserId ownerId = {};
  std::string ownerName = {}, serialNumber = {};
  std::optional<double> price = {};  // while it is for sale
  bool operator==(const AssetCopy&) const = default;
};

// How users sell one asset to each other.
struct Resale {
  std::vector<AssetCopy> own = {};      // of the local user; one whose price changes goes to the end
  std::vector<AssetCopy> sellers = {};  // the others, the cheapest first
  PageCursor moreSellers = {};
  bool operator==(const Resale&) const = default;
};

struct MarketplaceFee {
  double taxRate = 0, minimum = 0;  // of the price, but not less Tokka than this
  bool operator==(const MarketplaceFee&) const = default;
};
