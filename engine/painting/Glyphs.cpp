#include "engine/painting/Glyphs.h"

#include <cmath>

namespace engine {

std::size_t Glyphs::Hash::operator()(const Key& key) const {
  std::size_t hash = 0;
  for (const int part :
       {key.font, static_cast<int>(key.glyph), key.size, key.xx, key.xy, key.yx, key.yy, key.x, key.y}) {
    hash = (hash ^ static_cast<std::size_t>(part)) * 0x9E3779B97F4A7C15U;
    hash ^= hash >> 32;
  }
  return hash;
}

PlacedGlyph Glyphs::place(int font, unsigned glyph, Vector2 origin, double size, const Matrix& matrix) {
  constexpr double QUARTERS = 4;
  constexpr double TURN_STEPS = 4096;
  constexpr double LARGEST = 4096;
  const double enlarged = std::clamp(size * matrix.scale(), 0.0, LARGEST);
  const bool isStraight = matrix.isStraight();
  const double x = std::floor(origin.x * QUARTERS + 0.5) / QUARTERS;
  const double y = isStraight ? nearestPixel(origin.y) : std::floor(origin.y * QUARTERS + 0.5) / QUARTERS;
  const auto step = [&](double part) { return static_cast<int>(std::lround(part / matrix.scale() * TURN_STEPS)); };

  Key key{font, glyph, static_cast<int>(std::lround(enlarged * 64))};
  key.x = static_cast<int>((x - std::floor(x)) * QUARTERS);
  key.y = static_cast<int>((y - std::floor(y)) * QUARTERS);
  if (!isStraight)
    key.xx = step(matrix.xx), key.xy = step(matrix.xy), key.yx = step(matrix.yx), key.yy = step(matrix.yy);

  const auto [found, isNew] = _masks.try_emplace(key);
  if (isNew) {
    auto& face = _fonts[font];
    if (!face) face = std::make_unique<drawing::FontFile>(_fontFile(font));
    drawing::GlyphShape shape{.size = enlarged, .x = key.x / QUARTERS, .y = key.y / QUARTERS};
    if (!isStraight) {
      shape.xx = key.xx / TURN_STEPS, shape.xy = key.xy / TURN_STEPS, shape.yx = key.yx / TURN_STEPS,
      shape.yy = key.yy / TURN_STEPS;
    }
    found->second = face->mask(glyph, shape);
  }
  const drawing::GlyphMask& mask = found->second;
  return {&mask, pixelAt(x) + mask.left, pixelAt(y) + mask.top};
}

}  // namespace engine
