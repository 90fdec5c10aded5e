#pragma once

#include "packages/vuxel/Element.h"

namespace app {

// The ways to what one agrees to: the terms and how the platform treats what it knows of people. Where there is no room
// for both, one stands below the other.
vuxel::Element DisclaimerLinks(Align alignment = Align::Center, bool isNarrow = false);

}  // namespace app
