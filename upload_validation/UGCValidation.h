#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "engine/inspection/InspectedObject.h"
#include "upload_validation/AssetType.h"

// Whether one accessory that a user made may be uploaded to the catalogue, and if not, why. The caller's thread needs
// an `Engine` that goes on by `step`, and whose host brings meshes, textures and settings.
namespace UGCValidation {

struct Validation {
  bool success = false;
  std::vector<std::string> reasons = {};  // of the first check that failed
  bool operator==(const Validation&) const = default;
};

// `instances`: what is selected. `noModeration`: don't ask the site whether mesh and texture have passed its review.
// Meshes and textures are read while the caller is held; only that question, asked again for up to 15.5 s, suspends it.
// Five checks are off until the host's settings turn them on: `UGCValidateProperties`, `UGCValidateTags`,
// `UGCValidateMeshBounds`, `UGCValidateTextureSize` and `UGCValidateHandleSize`.
Promise<Validation> validate(std::vector<Shared<engine::InspectedObject>> instances, AssetType assetTypeEnum,
                             bool noModeration = false);

// Holds nobody. Calls back once, possibly before it returns.
void validateAsync(std::vector<Shared<engine::InspectedObject>> instances, AssetType assetTypeEnum,
                   std::function<void(bool success, const std::vector<std::string>& reasons)> callback,
                   bool noModeration = false);

}  // namespace UGCValidation
