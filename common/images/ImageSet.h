#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/Values.h"

// Where an image lies in the sprite sheets.
struct ImageSetEntry {
  Vector2 ImageRectOffset, ImageRectSize;  // in pixels of its sheet
  std::string ImageSet;                    // the sheet's name
};
using ImageSetData = std::unordered_map<std::string, ImageSetEntry>;

// The table for a resolution scale, and its factor between the images' own units and pixels: 1, 2 or 3. Each is read
// when first asked for and stays until the program ends.
std::pair<const ImageSetData&, int> GetImageSetData(double scale);

// The address of a sheet.
std::string GetImageSetPathPattern(std::string_view sheetName);
