#pragma once

#include <optional>

#include "drawing/Bitmap.h"
#include "engine/scene/Thing.h"

namespace engine {

// What is worn of the thing, by itself: as large as fits, or this part of it from ahead, measured from where it hangs.
// Without pixels for what has no pieces. Drawn on this thread alone.
drawing::Bitmap pictureOf(const Thing& thing, int width, int height, const std::optional<Rect>& part = {});

}  // namespace engine
