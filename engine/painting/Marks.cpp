#include "engine/painting/Marks.h"

#include <numbers>
#include <span>

namespace engine {

namespace {

constexpr std::size_t LOOK_AHEAD = 48;

std::span<const PlacedGlyph> glyphsOf(const Marks& marks, const Mark& mark) {
  return std::span(marks.glyphs).subspan(mark.firstGlyph, mark.glyphCount);
}

bool isSame(const TurnedClip* a, const TurnedClip* b) {
  for (; a && b; a = a->outer.get(), b = b->outer.get()) {
    if (a->matrix != b->matrix || a->size != b->size) return false;
  }
  return a == b;
}

bool isSame(const Marks& before, const Mark& a, const Marks& now, const Mark& b) {
  if (a.kind != b.kind || a.seen != b.seen || a.place != b.place || a.color != b.color ||
      a.bottomColor != b.bottomColor || a.picture != b.picture || a.part != b.part || a.sliceUnit != b.sliceUnit ||
      a.isStraight != b.isStraight || a.radius != b.radius || a.glyphCount != b.glyphCount ||
      !std::ranges::equal(a.tint, b.tint)) {
    return false;
  }
  if ((!a.isStraight || a.radius > 0) && (a.matrix != b.matrix || a.size != b.size)) return false;
  return isSame(a.clip.get(), b.clip.get()) && std::ranges::equal(glyphsOf(before, a), glyphsOf(now, b));
}

}  // namespace

std::vector<PixelRect> damage(const Marks& before, const Marks& now) {
  std::vector<PixelRect> rects;
  const auto same = [&](std::size_t i, std::size_t j) { return isSame(before, before.marks[i], now, now.marks[j]); };
  std::size_t i = 0;
  std::size_t j = 0;
  while (i < before.marks.size() && j < now.marks.size()) {
    if (same(i, j)) {
      ++i, ++j;
      continue;
    }
    // Marks come and go: look for the next that both frames have.
    std::size_t skip = 1;
    const auto meets = [&](std::size_t a, std::size_t b) {
      return a < before.marks.size() && b < now.marks.size() && same(a, b);
    };
    while (skip < LOOK_AHEAD && !meets(i + skip, j) && !meets(i, j + skip) && !meets(i + skip, j + skip)) ++skip;
    const bool isBoth = skip == LOOK_AHEAD || meets(i + skip, j + skip);
    const std::size_t gone = skip == LOOK_AHEAD ? 1 : isBoth || meets(i + skip, j) ? skip : 0;
    const std::size_t come = skip == LOOK_AHEAD ? 1 : isBoth || !meets(i + skip, j) ? skip : 0;
    for (const std::size_t end = i + gone; i < end; ++i) add(rects, before.marks[i].seen);
    for (const std::size_t end = j + come; j < end; ++j) add(rects, now.marks[j].seen);
  }
  for (; i < before.marks.size(); ++i) add(rects, before.marks[i].seen);
  for (; j < now.marks.size(); ++j) add(rects, now.marks[j].seen);
  return rects;
}

Matrix Matrix::turned(double degrees) const {
  const double angle = std::remainder(degrees, 360) * std::numbers::pi / 180;
  const bool isQuarter = std::remainder(degrees, 90) == 0;  // exact, so that edges stay sharp
  const double c = isQuarter ? std::round(std::cos(angle)) : std::cos(angle);
  const double s = isQuarter ? std::round(std::sin(angle)) : std::sin(angle);
  return {xx * c + xy * s, xy * c - xx * s, yx * c + yy * s, yy * c - yx * s, x, y};
}

Rect Matrix::placesIn(const PixelRect& pixels) const {
  const double size = xx * yy - xy * yx;  // of a place's unit, in pixels
  const Matrix back{.xx = yy / size, .xy = -xy / size, .yx = -yx / size, .yy = xx / size};
  Rect places{HUGE_VAL, HUGE_VAL, -HUGE_VAL, -HUGE_VAL};
  for (const int left : {pixels.left, pixels.right}) {
    for (const int top : {pixels.top, pixels.bottom}) {
      const Vector2 place = back.of({left - x, top - y});
      places.min = {std::min(places.min.x, place.x), std::min(places.min.y, place.y)};
      places.max = {std::max(places.max.x, place.x), std::max(places.max.y, place.y)};
    }
  }
  return places;
}

PixelRect Matrix::cover(const Rect& box) const {
  const Vector2 a = of(box.min);
  const Vector2 b = of(box.max);
  if (isStraight()) {
    const auto side = [](double from, double to) {
      const int first = pixelAt(nearestPixel(from));
      const int last = pixelAt(nearestPixel(to));
      return std::pair(first, to - from > 0.01 ? std::max(last, first + 1) : first);
    };
    const auto [left, right] = side(std::min(a.x, b.x), std::max(a.x, b.x));
    const auto [top, bottom] = side(std::min(a.y, b.y), std::max(a.y, b.y));
    return {left, top, right, bottom};
  }
  const Vector2 c = of({box.min.x, box.max.y});
  const Vector2 d = of({box.max.x, box.min.y});
  const auto [left, right] = std::minmax({a.x, b.x, c.x, d.x});
  const auto [top, bottom] = std::minmax({a.y, b.y, c.y, d.y});
  return {pixelAt(left), pixelAt(top), pixelAt(std::ceil(right)), pixelAt(std::ceil(bottom))};
}

}  // namespace engine
