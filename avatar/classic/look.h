#pragma once

#include "avatar/pages/Category.h"
#include "packages/vuxel/Element.h"

// How the classic editor looks in the hand and, with larger texts, on a television: lengths count from those.
namespace avatar {

double unit();  // while rendering: 1 in the hand

vuxel::Element wornMark(const Attributes& place);

// A category's picture with its name below: what a button of the menu or a tab shows.
vuxel::Children signOf(const Category& category, const std::string& name, bool isOpen, const Attributes& words);
std::string iconOf(const Category& category, bool isOpen);

// What a gamepad selects, and how it shows that.
enum class Mark : std::uint8_t { Button, Card, Color, Knob };
Attributes selectable(Mark mark);

}  // namespace avatar
