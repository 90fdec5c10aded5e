#pragma once

#include "packages/vuxel/Element.h"

namespace shell {

vuxel::Element shadow();  // of the box that it stands in, before what that shows

}  // namespace shell
