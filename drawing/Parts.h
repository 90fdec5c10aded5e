#pragma once

#include <mutex>
#include <span>
#include <string_view>
#include <vector>

#include "drawing/Bitmap.h"
#include "drawing/FontFile.h"

namespace drawing {

struct Colour {
  double r = 1, g = 1, b = 1, a = 1;
};

struct Part {  // of a drawing: "fill:8" in white
  std::string_view kind;
  std::vector<std::string_view> words;  // what follows it
  Colour colour;

  std::string_view word(std::size_t index) const { return index < words.size() ? words[index] : std::string_view(); }
  double number(std::size_t index) const;
};

struct PartFonts {  // of the parts "icon" and "text"
  PartFonts();
  FontFile icons, letters;
  mutable std::mutex mutex;  // of whoever reads them
};

// Draws them over each other, as large as the target. `unit`: how many pixels a line's or a corner's unit takes.
void drawParts(std::span<const Part> parts, double unit, const PartFonts& fonts, Bitmap& target);

}  // namespace drawing
