#include "upload_validation/AccessoryParts.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/Host.h"

namespace UGCValidation {

using engine::InspectedObject;

const InspectedObject& handleOf(const InspectedObject& accessory) {
  return *std::find_if(accessory.children.begin(), accessory.children.end(),
                       [](const InspectedObject& child) { return child.name == "Handle"; });
}

const InspectedObject& meshOf(const InspectedObject& accessory) {
  const auto& parts = handleOf(accessory).children;
  return *std::find_if(parts.begin(), parts.end(), [](const InspectedObject& child) { return child.isA("Mesh"); });
}

Promise<std::optional<std::vector<Vector3>>> readVertices(bool isAsync, Shared<InspectedObject> accessory) {
  const InspectedObject& mesh = meshOf(*accessory);
  const auto scale = mesh.get<Vector3>("Scale");
  try {
    auto vertices =
        co_await engine::current().host().assetInspector.vertices(mesh.get<std::string>("MeshContent"), isAsync);
    for (Vector3& vertex : vertices) {
      vertex = vertex * scale;
      if (!std::isfinite(vertex.x) || !std::isfinite(vertex.y) || !std::isfinite(vertex.z)) co_return std::nullopt;
    }
    co_return vertices;
  } catch (const std::exception&) {
    co_return std::nullopt;
  }
}

}  // namespace UGCValidation
