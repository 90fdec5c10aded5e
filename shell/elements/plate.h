#pragma once

#include "engine/Attributes.h"

namespace shell {

Attributes plate(bool isSelected);  // the ground of a button or a field; what is written on a selected one is dark

}  // namespace shell
