#pragma once

#include "engine/Attributes.h"

namespace shell {

Attributes plate(const Color& color);  // the ground of a button, or a field

}  // namespace shell
