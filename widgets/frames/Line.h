#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

// Parts what lies above it from what lies below.
vuxel::Element Line(const Attributes& attributes = {});

}  // namespace widgets
