#pragma once

#include <optional>
#include <string>

#include "common/users/User.h"

namespace widgets {

// The address of the dot that tells where somebody is, drawn for its size in pixels; "" for who is away or unknown.
std::string presencePicture(std::optional<PresenceType> presence, double size);

}  // namespace widgets
