#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct _cairo;

namespace drawing {

// How a glyph is laid onto pixels: its size, and turned or mirrored about its origin.
struct GlyphShape {
  double size = 0;  // of the em square
  double xx = 1, xy = 0, yx = 0, yy = 1;
  double x = 0, y = 0;  // the origin's place within its pixel, down and to the right
  bool isStraight() const { return xy == 0 && yx == 0; }
};

struct GlyphMask {
  int left = 0, top = 0;  // of its first pixel, from the origin's
  int width = 0, height = 0;
  std::vector<std::uint8_t> cover;    // how much of each pixel it covers, 0 to 255
  std::vector<std::uint32_t> colors;  // instead, of one that has its own: premultiplied
};

// One face of a font file, for its outlines.
class FontFile {
 public:
  explicit FontFile(const std::string& file, int face = 0);  // throws Failure
  ~FontFile();

  unsigned named(const std::string& name) const;  // a glyph; 0 for none
  unsigned glyphOf(char32_t character) const;
  double advance(unsigned glyph) const;  // in ems
  double capitals() const;               // their height, in ems

  void addPath(_cairo* cairo, unsigned glyph, double x, double baseline, double size) const;
  GlyphMask mask(unsigned glyph, const GlyphShape& shape) const;

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace drawing
