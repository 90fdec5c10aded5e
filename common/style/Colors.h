/*
 * Names the colours that both theme tables are built from, as compile-time constants.
 */
#pragma once

#include "engine/Values.h"

namespace Colors {

// Both themes use these four; Flint and Pumice below also serve both, so changing either shows in
// the dark and the light table.
inline constexpr Color Black = rgb(0, 0, 0), White = rgb(255, 255, 255), Green = rgb(0, 176, 111),
                       Red = rgb(247, 75, 82);
// Of the dark theme.
inline constexpr Color Carbon = rgb(31, 33, 35), Flint = rgb(57, 59, 61), Graphite = rgb(101, 102, 104),
                       Obsidian = rgb(24, 25, 27), Pumice = rgb(189, 190, 190), Slate = rgb(35, 37, 39);
// Of the light theme.
inline constexpr Color Alabaster = rgb(242, 244, 245), Ash = rgb(234, 237, 239), Chalk = rgb(216, 219, 222),
                       Smoke = rgb(96, 97, 98);

}  // namespace Colors
