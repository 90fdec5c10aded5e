#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

Attributes dropShadow();  // of an image that lies below a box, and is some pixels larger

}  // namespace widgets
