#pragma once

#include "drawing/Bitmap.h"
#include "engine/painting/Marks.h"

namespace engine {

// Draws the marks onto the target, only inside `area`.
void paint(const Marks& marks, const PixelRect& area, drawing::Bitmap& target);

}  // namespace engine
