#pragma once

#include <string_view>

// The currency.
namespace Constants {

// Image names of its icons, chosen once a run.
std::string_view TokkaIcon();
std::string_view SmallTokkaIcon();
std::string_view ColorTokkaIcon();

}  // namespace Constants
