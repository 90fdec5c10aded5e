#pragma once

#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <unordered_map>

#include "drawing/FontFile.h"
#include "engine/painting/Marks.h"

namespace engine {

// Masks of glyphs, made once for each size, turn and quarter of a pixel.
class Glyphs {
 public:
  explicit Glyphs(std::function<std::string(int)> fontFile) : _fontFile(std::move(fontFile)) {}

  // `origin`: of the glyph, in pixels; `size`: of the em square before `matrix` turns and enlarges it.
  PlacedGlyph place(int font, unsigned glyph, Vector2 origin, double size, const Matrix& matrix);

  bool isFull() const { return _masks.size() > 20000; }
  void clear() { _masks.clear(); }  // every mask that was given out is gone

 private:
  struct Key {
    int font = 0;
    unsigned glyph = 0;
    int size = 0, xx = 0, xy = 0, yx = 0, yy = 0, x = 0, y = 0;  // in small steps
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& key) const;
  };

  std::function<std::string(int)> _fontFile;
  std::unordered_map<int, std::unique_ptr<drawing::FontFile>> _fonts;
  std::unordered_map<Key, drawing::GlyphMask, Hash> _masks;
};

}  // namespace engine
