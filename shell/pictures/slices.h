#pragma once

#include <string>

#include "common/SharedNames.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

SHARED_NAMES(shell)

namespace shell::slices {
// Addresses by the `PictureId`'s key: of pictures that are drawn and here, to be seen at once.
extern const kelta::Slice<immo::Map<std::string, std::string>> Pictures;
}  // namespace shell::slices
