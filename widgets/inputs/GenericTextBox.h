#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

// A line to type into, in a round box: `fill` is the box's colour, `input` what its text box takes. That fills the box,
// so a tap anywhere begins the typing; `Padding` among its attributes keeps the text off the edges.
vuxel::Element GenericTextBox(const Color& fill, const Attributes& input, const Attributes& attributes = {},
                              vuxel::Children children = {});

}  // namespace widgets
