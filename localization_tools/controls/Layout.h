#pragma once

#include <string>

#include "packages/vuxel/Element.h"

// Plain pieces that the plug-in's window is put together from. Later attributes win.
namespace localization_tools {

using vuxel::bare;
using vuxel::Children;
using vuxel::Element;

constexpr Length pixels(double count) { return {0, count}; }
constexpr Length2 pixels(double width, double height) { return {0, width, 0, height}; }

Element Label(std::string text, const Attributes& attributes = {});  // left-aligned, in the theme's bright colour

Element Picture(std::string image, Vector2 size, Length2 middle, const Attributes& attributes = {});

Element Row(double gap, const Attributes& attributes, Children children);
Element Column(double gap, const Attributes& attributes, Children children);

// A column as wide as its parent and as high as its content; it takes no Size.
Element FitToContent(double gap, const Attributes& attributes, Children children);

}  // namespace localization_tools
