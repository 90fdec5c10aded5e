#pragma once

#include <optional>

#include "base/Arguments.h"
#include "common/overlay/OverlayType.h"
#include "packages/kelta/Slice.h"

struct OpenOverlay {
  std::optional<OverlayType> type = {};  // nothing: none is open
  Shared<Arguments> arguments = {};
  bool operator==(const OpenOverlay&) const = default;
};

namespace slices {
extern const kelta::Slice<OpenOverlay> CentralOverlay;
}
