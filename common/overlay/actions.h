#pragma once

#include <optional>
#include <string_view>

#include "base/Arguments.h"
#include "common/overlay/OverlayType.h"

namespace actions {

// Opens an overlay in place of any other; nothing closes it.
struct SetCentralOverlay {
  static constexpr std::string_view type = "SetCentralOverlay";
  std::optional<OverlayType> overlayType = {};
  Shared<Arguments> arguments = {};
};

}  // namespace actions
