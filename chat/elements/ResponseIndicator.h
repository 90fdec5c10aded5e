#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

// Covers its parent while something that the person has asked for is under way: nothing below can be touched.
vuxel::Element ResponseIndicator();

}  // namespace chat
