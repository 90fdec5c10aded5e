#pragma once

#include <optional>
#include <string_view>

namespace Constants {
// From a catalog asset type's id to the avatar description's property that holds assets of that type.
std::optional<std::string_view> HumanoidDescriptionIdToName(std::string_view assetTypeId);
}  // namespace Constants
