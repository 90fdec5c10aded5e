#pragma once

#include <string_view>

#include "common/style/AppTheme.h"

namespace app {

// What the page of a game of that genre has in its background.
const AppTheme::AmbientImage& getAmbientImageWithGameGenre(std::string_view genre);

}  // namespace app
