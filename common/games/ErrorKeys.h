#pragma once

#include <string_view>

// Why a game cannot be launched, as a text's key. `reason` is a playability status, also one that this version does not
// know, or "Failed" for a check whose request failed; an empty one throws.
std::string_view LaunchErrorLocalizationKeys(std::string_view reason);
