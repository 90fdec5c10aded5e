#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

vuxel::Element NoResults();  // says so, in place of a list. While rendering.

}  // namespace widgets
