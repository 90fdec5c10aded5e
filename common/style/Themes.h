/*
 * Gives theme names one spelling; getThemeFromName recognises Dark and Light, not Classic.
 */
#pragma once

#include <string_view>

namespace Constants::Themes {
inline constexpr std::string_view Dark = "dark", Light = "light", Classic = "classic";
}
