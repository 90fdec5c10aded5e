#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

// Below a long list: that it ends here, and a way back to its top.
vuxel::Element EndOfScroll(Callback<void()> backToTopCallback);

}  // namespace widgets
