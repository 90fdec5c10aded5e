#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Promise.h"

namespace UGCValidation {

struct AssetCreationDetails {
  std::int64_t assetId = 0;
  std::string status;
};

// What the site says of its review of these assets. Tries up to six times, 15.5 s in all; rejects with the last error,
// or for a reply that cannot be read.
Promise<std::vector<AssetCreationDetails>> getAssetCreationDetails(std::vector<std::int64_t> assetIds);

}  // namespace UGCValidation
