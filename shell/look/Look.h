#pragma once

#include "engine/Attributes.h"
#include "packages/vello/Motor.h"

// How the shell looks: on a television, three metres away. Lengths are points of a screen of 1920x1080.
namespace shell {

namespace colors {
inline constexpr Color GROUND = rgb(29, 47, 61), PANEL = rgb(26, 57, 76), TILE = rgb(39, 69, 82),
                       OWNED_TILE = rgb(45, 96, 128), BUTTON = rgb(78, 84, 96), SELECTED = rgb(50, 181, 255),
                       SELECTED_TEXT = rgb(25, 25, 25), PLAY = rgb(2, 163, 77), PLAY_SELECTED = rgb(63, 198, 121),
                       GOOD = rgb(2, 183, 87), BAD = rgb(216, 104, 104), AWAY = rgb(246, 136, 2),
                       TEXT = rgb(255, 255, 255), QUIET_TEXT = rgb(184, 184, 184), OFF_TEXT = rgb(127, 127, 127);
inline constexpr Color SHADE = {rgb(0, 0, 0), 0.3};
}  // namespace colors

// Sizes of texts; who draws one adds its colour: `look(type::BUTTON, colors::TEXT)`.
struct Type {
  double size;
  FontWeight weight = FontWeight::Regular;
  bool operator==(const Type&) const = default;
};
namespace type {
inline constexpr Type TITLE{60, FontWeight::Light}, SIDE_BAR{48}, TEXT{42}, BUTTON{36}, DESCRIPTION{32}, CAPTION{28},
    LEAST{24};
}  // namespace type
Attributes look(const Type& type, const Color& color);
Attributes fittingLook(const Type& type, const Color& color);  // down to 0.7 of the size where the text is too long

Attributes selectable();        // by the gamepad, with the one white frame round it
Attributes selectionFrame();    // that frame, for who draws it
Attributes selectableByLook();  // without it: for what looks quite different while it is selected

namespace motions {  // no overshoot
inline constexpr vello::Spring SCREEN{2.1}, DOCK{3}, PANEL{4.2}, LIST{5.3};
}  // namespace motions

// What a television shows for certain.
inline constexpr Vector2 SCREEN_SIZE{1920, 1080};
inline constexpr Rect TITLE_SAFE{100, 39.5, 1820, 1040.5};

// Everything is drawn smaller where somebody has drawn the screen's edges in. What shades the screen, or crosses it,
// goes on so far beyond each side.
inline constexpr Vector2 BEYOND{240, 135};
Attributes wholeScreen();  // the place and size of such a shade

}  // namespace shell
