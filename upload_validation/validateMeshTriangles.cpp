#include "engine/Engine.h"
#include "engine/Host.h"
#include "upload_validation/AccessoryParts.h"
#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"

namespace UGCValidation {

Promise<Reasons> validateMeshTriangles(bool isAsync, Shared<engine::InspectedObject> instance) {
  const auto mesh = meshOf(*instance).get<std::string>("MeshContent");
  if (mesh.empty()) co_return Reasons{INVALID_MESH_CONTENT};
  try {
    const int triangles = co_await engine::current().host().assetInspector.triangles(mesh, isAsync);
    if (triangles <= Constants::MAX_HAT_TRIANGLES) co_return Reasons{};
    co_return Reasons{"Mesh has " + std::to_string(triangles) + " triangles, but the limit is " +
                      std::to_string(Constants::MAX_HAT_TRIANGLES)};
  } catch (const std::exception&) {
    co_return Reasons{"Failed to load mesh data"};
  }
}

}  // namespace UGCValidation
