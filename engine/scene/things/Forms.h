#pragma once

#include <string_view>

#include "base/Shared.h"
#include "engine/scene/Shape.h"

namespace engine {

// The forms that things are built from: box, ball, egg, dome, disc, cone, cup, tube, stick, ring, hoop, horn, wedge,
// tent, wings, cloth, skirt, spikes, star, heart, leaf and moon. Each fills a box of side 1. None for a box, whose soft
// edges depend on its size.
Shared<Shape> shapeOf(std::string_view form);

// The same as a head (also "egg"): its painting's left half is the face's, the right one goes round the rest.
Shared<Shape> headOf(std::string_view form);

// A box that is narrower below (or above, with more than 1), with a painting's rows on it.
Shared<Shape> taperedBox(double bottom, double from, double to);

}  // namespace engine
