#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/text/Fonts.h"
#include "engine/text/TextEngine.h"

namespace engine {

struct Cluster {                   // a grapheme cluster of the text
  std::size_t begin = 0, end = 0;  // its bytes
  std::size_t firstGlyph = 0, glyphCount = 0;
  double width = 0;        // in ems
  std::uint8_t level = 0;  // of its direction: an odd one runs from right to left
  bool isBlank = false;
  bool isBreak = false;  // ends its line and shows nothing
};

// Holds for every size and width: no hinting, nothing rounded.
struct ShapedText {
  std::vector<Cluster> clusters;
  std::vector<Glyph> glyphs;  // in ems, from the beginning of their cluster
};

struct ShapeStyle {
  int font = 0;
  HanForms forms = HanForms::Simplified;
  bool isMasked = false;  // a dot for each cluster
};
ShapedText shape(std::string_view text, const ShapeStyle& style, Fonts& fonts);

}  // namespace engine
