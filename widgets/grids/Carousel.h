#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

// Items side by side, `gap` pixels apart, that scroll across. It is as high as the highest of them.
vuxel::Element Carousel(double gap, vuxel::Children items, const Attributes& attributes = {});

}  // namespace widgets
