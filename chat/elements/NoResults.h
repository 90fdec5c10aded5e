#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

// Stands in a list in which a search finds nobody. While rendering.
vuxel::Element NoResults();

}  // namespace chat
