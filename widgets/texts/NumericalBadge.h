#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

// A count in a pill, on the upper right corner of what it stands in unless the attributes place it elsewhere. It shows
// numbers up to 99, then "99+", and nothing for 0.
vuxel::Element NumericalBadge(int badgeCount, const Attributes& attributes = {});

}  // namespace widgets
