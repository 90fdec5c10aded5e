#include <algorithm>

#include "base/Text.h"
#include "upload_validation/AccessoryParts.h"
#include "upload_validation/checks.h"
#include "upload_validation/texts.h"

namespace UGCValidation {

namespace {

constexpr double MARGIN_OF_ERROR = 0.1;

Vector3 extentOf(const std::vector<Vector3>& vertices) {
  if (vertices.empty()) return {};
  Vector3 least = vertices.front();
  Vector3 most = least;
  for (const Vector3 vertex : vertices) {
    least = {std::min(least.x, vertex.x), std::min(least.y, vertex.y), std::min(least.z, vertex.z)};
    most = {std::max(most.x, vertex.x), std::max(most.y, vertex.y), std::max(most.z, vertex.z)};
  }
  return most - least;
}

}  // namespace

Promise<Reasons> validateHandleSize(bool isAsync, Shared<engine::InspectedObject> instance) {
  const auto vertices = co_await readVertices(isAsync, instance);
  if (!vertices) co_return Reasons{"Failed to read mesh"};
  const Vector3 mesh = extentOf(*vertices);
  const auto handle = handleOf(*instance).get<Vector3>("Extent");
  const auto holds = [](double size, double extent) { return size + MARGIN_OF_ERROR >= extent; };
  if (holds(handle.x, mesh.x) && holds(handle.y, mesh.y) && holds(handle.z, mesh.z)) co_return Reasons{};
  co_return Reasons{
      fill("Accessory Handle size should be at least the size of the mesh ( %s )", {valueToString(mesh)})};
}

}  // namespace UGCValidation
