#pragma once

#include "drawing/Bitmap.h"
#include "engine/Workers.h"

namespace engine {

// Mixes each pixel with those within `radius` of it, across and down.
void soften(drawing::Bitmap& picture, double radius, Workers& workers);

}  // namespace engine
