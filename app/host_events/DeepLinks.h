#pragma once

#include <string_view>

#include "common/navigation/Page.h"

namespace app {

// The pages that a link from outside the app leads to, with those that going back from them shows:
// "kivora://navigation/game_details?gameId=3001". Empty, with a warning, for a link that leads nowhere.
RouteHistory historyOfLink(std::string_view url);

}  // namespace app
