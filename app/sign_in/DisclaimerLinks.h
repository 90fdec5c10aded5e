#pragma once

#include "packages/vuxel/Element.h"

namespace app {

// The ways to what one agrees to: the terms and how the platform treats what it knows of people.
vuxel::Element DisclaimerLinks(bool isNarrow = false);

}  // namespace app
