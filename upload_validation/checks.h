#pragma once

#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "engine/inspection/InspectedObject.h"
#include "upload_validation/AssetType.h"

// The checks of an accessory, in their order. Each gives its reasons against it; none: it passes.
namespace UGCValidation {

using Reasons = std::vector<std::string>;

// That it is an accessory of this type and nothing else. Those below rely on the parts that this one finds.
Reasons validateInstanceTree(const engine::InspectedObject& instance, AssetType assetTypeEnum);

Reasons validateMaterials(const engine::InspectedObject& instance);
Reasons validateProperties(const engine::InspectedObject& instance);
Reasons validateTags(const engine::InspectedObject& instance);

// `isAsync`: mesh and texture are read without holding the caller.
Promise<Reasons> validateMeshBounds(bool isAsync, Shared<engine::InspectedObject> instance, AssetType assetTypeEnum);
Promise<Reasons> validateTextureSize(bool isAsync, Shared<engine::InspectedObject> instance);
Promise<Reasons> validateHandleSize(bool isAsync, Shared<engine::InspectedObject> instance);
Promise<Reasons> validateMeshTriangles(bool isAsync, Shared<engine::InspectedObject> instance);

Promise<Reasons> validateModeration(Shared<engine::InspectedObject> instance);

}  // namespace UGCValidation
