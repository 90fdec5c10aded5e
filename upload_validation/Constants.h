#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/inspection/InspectedObject.h"
#include "upload_validation/AssetType.h"

namespace UGCValidation {

struct AssetTypeInfo {
  std::vector<std::string> attachmentNames;  // the accessory is worn at the first of them that it has
  Vector3 boundsSize;                        // of the box, round the attachment, that its mesh must fit into
  Vector3 boundsOffset = {};                 // of the box's centre, along the attachment's own axes
};

// What an accessory must be like. Sizes are in the engine's units, those of textures in pixels.
struct Constants {
  Constants();

  static constexpr int MAX_HAT_TRIANGLES = 4000;
  static constexpr int MAX_TEXTURE_SIZE = 256;
  const std::set<std::string> MATERIAL_WHITELIST;
  const std::vector<std::string> BANNED_CLASS_NAMES;
  const std::set<std::string> BANNED_NAMES;
  const std::set<std::string> ASSET_STATUS;  // of assets that have not passed review
  const std::map<AssetType, AssetTypeInfo> ASSET_TYPE_INFO;
  const std::map<std::string, engine::Properties> PROPERTIES;  // by class, for derived ones too
};

const Constants& constants();  // made when first asked for; the flag "UGCHairV2" counts as it is then

}  // namespace UGCValidation
