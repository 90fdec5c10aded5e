#pragma once

#include "engine/Attributes.h"

namespace shell {

Attributes plate(bool isSelected);  // the pale ground of a field or a large tile

}  // namespace shell
