#pragma once

#include "avatar/pages/Category.h"
#include "packages/vuxel/Element.h"

namespace avatar {

// What the redesigned editor shows below the bars when a category or one of its tabs is open. It fills its parent,
// which is so wide.
vuxel::Element contentOf(PagePlace place, double width);

}  // namespace avatar
