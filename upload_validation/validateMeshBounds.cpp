#include <algorithm>
#include <cmath>

#include "base/Text.h"
#include "upload_validation/AccessoryParts.h"
#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"
#include "upload_validation/texts.h"

namespace UGCValidation {

namespace {

using engine::InspectedObject;

const InspectedObject& getAttachment(const InspectedObject& handle, const std::vector<std::string>& attachmentNames) {
  for (const std::string& name : attachmentNames) {
    for (const InspectedObject& child : handle.children) {
      if (child.isA("Attachment") && child.name == name) return child;
    }
  }
  throw Error("An accessory without its attachment");
}

bool pointInBounds(Vector3 point, Vector3 size) {
  constexpr double ROUNDING = 1e-5;  // 2.2 - 0.7 is a little more than 1.5
  const auto fits = [](double at, double whole) { return std::abs(at) <= whole / 2 + ROUNDING; };
  return fits(point.x, size.x) && fits(point.y, size.y) && fits(point.z, size.z);
}

}  // namespace

Promise<Reasons> validateMeshBounds(bool isAsync, Shared<InspectedObject> instance, AssetType assetTypeEnum) {
  if (meshOf(*instance).get<std::string>("MeshContent").empty()) co_return Reasons{INVALID_MESH_CONTENT};
  const auto vertices = co_await readVertices(isAsync, instance);
  if (!vertices) co_return Reasons{"Failed to read mesh"};

  // Mesh and attachment both sit on the handle, so its own place in the world does not matter.
  const AssetTypeInfo& type = constants().ASSET_TYPE_INFO.at(assetTypeEnum);
  const auto attachment = getAttachment(handleOf(*instance), type.attachmentNames).get<Transform>("Transform");
  const bool fits = std::all_of(vertices->begin(), vertices->end(), [&](Vector3 vertex) {
    return pointInBounds(attachment.toOwn(vertex) - type.boundsOffset, type.boundsSize);
  });
  if (fits) co_return Reasons{};
  co_return Reasons{
      "Mesh is too large!",
      fill("Max size for type %s is ( %s )", {std::string(toText(assetTypeEnum)), valueToString(type.boundsSize)}),
      "Use Mesh.Scale if needed"};
}

}  // namespace UGCValidation
