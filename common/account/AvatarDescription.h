#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/Figure.h"

class Json;

namespace Constants {
// From a catalog asset type's id to the avatar description's property that holds assets of that type.
std::optional<std::string_view> HumanoidDescriptionIdToName(std::string_view assetTypeId);
}  // namespace Constants

// How somebody looks in an outfit, from what the avatar service tells of it. What is not known here is left out and
// reported.
AvatarDescription fromOutfitDetailsWebApi(const Json& outfitDetails);
