#pragma once

#include "packages/vuxel/Element.h"

namespace shell {

// Says that the site could not be reached, in the middle of what it stands in. A asks again at once.
vuxel::Element noConnection();
vuxel::Element connecting();  // a spinner in its place: whoever has asked again stays there

}  // namespace shell
