#pragma once

#include <string_view>

#include "site/pictures/Brush.h"

namespace site {

void fill(Brush& brush, Rect box, const Cover& cover);  // the path that lies in the box: covered, shaded and outlined

// One of the forms that things are built from: box, ball, dome, disc, cone, tube, ring, stick, wedge, wings, cloth or
// spikes.
void block(Brush& brush, std::string_view form, Rect box, const Cover& cover);
void fitted(Brush& brush, std::string_view form, Rect box, const Cover& cover);  // as large as it fits

}  // namespace site
