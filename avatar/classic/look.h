#pragma once

#include "engine/Attributes.h"

// How the classic editor looks in the hand and, with larger texts, on a television: lengths count from those.
namespace avatar {

double unit();  // while rendering: 1 in the hand

// What a gamepad selects, and how it shows that.
enum class Mark : std::uint8_t { Button, Card, Color, Knob };
Attributes selectable(Mark mark);

}  // namespace avatar
