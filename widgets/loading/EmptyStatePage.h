#pragma once

#include "base/Promise.h"
#include "packages/vuxel/Element.h"

namespace widgets {

// Fills its parent and says that there is no connection, above a RetryButton.
vuxel::Element EmptyStatePage(const Callback<Promise<Done>()>& onRetry, const Attributes& attributes = {});

}  // namespace widgets
