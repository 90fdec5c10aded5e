#pragma once

#include "base/Enumeration.h"

namespace widgets {

ENUMERATION(Alignment, Top, Bottom, Left, Right, Center);
ENUMERATION(ButtonState, Default, Pressed, Hover, Selected, SelectedPressed, Disabled);
ENUMERATION(ScrollingPickerDirection, Horizontal, Vertical);

}  // namespace widgets
