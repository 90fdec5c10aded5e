#pragma once

#include "engine/Attributes.h"

namespace shell {

Attributes plate(bool isSelected);  // the ground of a field; what is written on a selected one is dark

}  // namespace shell
