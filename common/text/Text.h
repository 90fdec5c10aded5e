#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Attributes.h"

// Measuring texts, fitting them into widths, and trimming them. Whitespace is ASCII's.
namespace TextUtility {

// Wrapped at the box's width.
Vector2 GetTextBounds(std::string_view text, const FontFace& font, double fontSize, Vector2 bounds);
double GetTextWidth(std::string_view text, const FontFace& font, double fontSize);
double GetTextHeight(std::string_view text, const FontFace& font, double fontSize, double widthCap);

// The text cut at a grapheme cluster to fit the width, with the marker after the cut; "" when not even one cluster
// fits.
std::string Truncate(std::string_view text, const FontFace& font, double fontSize, double widthInPixels,
                     std::string_view overflowMarker = "");
void TruncateTextLabel(Object& textLabel, std::string_view overflowMarker = "");

std::string_view Trim(std::string_view text);
std::string_view RightTrim(std::string_view text);
std::string_view LeftTrim(std::string_view text);
std::string SpaceNormalize(std::string_view text);  // one blank for each run of whitespace, none at the ends
// Without patterns. Throws for an empty separator.
std::vector<std::string> Split(std::string_view text, std::string_view separator);

}  // namespace TextUtility
