#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

// Stands in a list that has nothing to show. While rendering.
vuxel::Element NoResults();

}  // namespace chat
