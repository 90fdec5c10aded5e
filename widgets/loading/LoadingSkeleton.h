#pragma once

#include <vector>

#include "packages/vuxel/Element.h"

namespace widgets {

// Shimmering panels of these sizes, one below the other, where texts and pictures will be:
// `LoadingSkeleton({{0.8 * WHOLE, 16}, {HALF, 16}}, {Gap = 10})`.
vuxel::Element LoadingSkeleton(const std::vector<Length2>& panels, const Attributes& attributes = {});

}  // namespace widgets
