#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "engine/inspection/InspectedObject.h"

namespace UGCValidation {

inline constexpr const char* INVALID_MESH_CONTENT = "Mesh must contain valid MeshContent";
inline constexpr const char* INVALID_TEXTURE_CONTENT = "Mesh must contain valid TextureContent";

// The parts of an accessory whose tree is as it must be.
const engine::InspectedObject& handleOf(const engine::InspectedObject& accessory);
const engine::InspectedObject& meshOf(const engine::InspectedObject& accessory);

// The mesh's vertices at the size at which it is worn, relative to the handle. Nothing: they cannot be read, or are no
// points.
Promise<std::optional<std::vector<Vector3>>> readVertices(bool isAsync, Shared<engine::InspectedObject> accessory);

}  // namespace UGCValidation
