#pragma once

#include <string_view>

namespace app {

// Whether an address that a game's creator gave may be opened: one of the web, also without its scheme.
bool isWebAddress(std::string_view address);

}  // namespace app
