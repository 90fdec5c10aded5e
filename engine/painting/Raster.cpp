#include "engine/painting/Raster.h"

#include <array>
#include <numbers>

#include "drawing/Cairo.h"
#include "drawing/Lanes.h"
#include "drawing/Stretched.h"

namespace engine {

using drawing::Bitmap;

namespace {

using drawing::Bytes;
using drawing::Lanes;
using drawing::load;
using drawing::narrow;
using drawing::STEP;
using drawing::store;
using drawing::widen;

Lanes divideBy255(Lanes lanes) {
  lanes += 128;
  return (lanes + (lanes >> 8)) >> 8;
}
Bytes alphas(Bytes bytes) { return __builtin_shufflevector(bytes, bytes, 3, 3, 3, 3, 7, 7, 7, 7); }
Bytes over(Bytes source, Bytes target) { return source + narrow(divideBy255(widen(target) * widen(~alphas(source)))); }

template <class Blend>  // blend(below) gives what stands there then
void blendRow(Pixel* target, int count, Blend blend) {
  int x = 0;
  for (; x + STEP <= count; x += STEP) store(target + x, blend(load(target + x)));
  if (x < count) drawing::storeLast(target + x, blend(drawing::loadLast(target + x)));
}

template <class Blend>  // blend(source, below)
void blendRow(Pixel* target, const Pixel* source, int count, Blend blend) {
  int x = 0;
  for (; x + STEP <= count; x += STEP) store(target + x, blend(load(source + x), load(target + x)));
  if (x < count) drawing::storeLast(target + x, blend(drawing::loadLast(source + x), drawing::loadLast(target + x)));
}

// How much of each channel of a picture is left.
Lanes tintOf(const Mark& mark) {
  const std::uint16_t* const tint = mark.tint;
  return Lanes{tint[0], tint[1], tint[2], tint[3], tint[0], tint[1], tint[2], tint[3]};
}
// Rounded, so that white becomes exactly the colour that a box of that colour has.
Bytes tinted(Bytes source, Lanes tint) { return narrow((widen(source) * tint + 128) >> 8); }

void fillRow(Pixel* target, int count, Pixel color) {
  if (color >> 24 == 255) {
    std::fill_n(target, count, color);
  } else if (color != 0) {
    const Bytes source = drawing::both(color);
    const Lanes rest = widen(~alphas(source));
    blendRow(target, count, [&](Bytes below) { return source + narrow(divideBy255(widen(below) * rest)); });
  }
}

Pixel between(Pixel top, Pixel bottom, double at) {
  Pixel result = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    const double from = top >> shift & 255;
    const double to = bottom >> shift & 255;
    result |= static_cast<Pixel>(std::lround(from + (to - from) * at)) << shift;
  }
  return result;
}

void paintBox(const Mark& mark, const PixelRect& area, Bitmap& target) {
  for (int y = area.top; y < area.bottom; ++y) {
    const bool isFading = mark.color != mark.bottomColor;
    const double at = isFading ? (y + 0.5 - mark.place.top) / mark.place.height() : 0;
    fillRow(target.row(y) + area.left, area.width(), isFading ? between(mark.color, mark.bottomColor, at) : mark.color);
  }
}

void paintPicture(const Mark& mark, const PixelRect& area, Bitmap& target) {
  const Rect& part = mark.part;
  const bool isTinted = std::ranges::any_of(mark.tint, [](std::uint16_t factor) { return factor != 256; });
  const Lanes tint = tintOf(mark);
  drawing::Stretched rows(mark.picture->bitmap, {part.min.x, part.max.x, mark.place.width()},
                          {part.min.y, part.max.y, mark.place.height()}, area.left - mark.place.left, area.width());
  for (int y = area.top; y < area.bottom; ++y) {
    Pixel* const to = target.row(y) + area.left;
    const Pixel* const from = rows.row(y - mark.place.top);
    if (isTinted) {
      blendRow(to, from, area.width(), [&](Bytes source, Bytes below) { return over(tinted(source, tint), below); });
    } else if (mark.isOpaque) {
      std::copy_n(from, area.width(), to);
    } else {
      blendRow(to, from, area.width(), over);
    }
  }
}

void paintText(const Marks& marks, const Mark& mark, const PixelRect& area, Bitmap& target) {
  const std::array<unsigned, 4> color = {mark.color & 255, mark.color >> 8 & 255, mark.color >> 16 & 255,
                                         mark.color >> 24};
  const Lanes opacity = Lanes{} + static_cast<std::uint16_t>(color[3] + color[3] / 255);  // 256 keeps everything
  for (std::size_t i = mark.firstGlyph; i < mark.firstGlyph + mark.glyphCount; ++i) {
    const PlacedGlyph& glyph = marks.glyphs[i];
    const drawing::GlyphMask& mask = *glyph.mask;
    const PixelRect inside = cut(area, {glyph.x, glyph.y, glyph.x + mask.width, glyph.y + mask.height});
    if (inside.isEmpty()) continue;
    if (!mask.colors.empty()) {
      for (int y = inside.top; y < inside.bottom; ++y) {
        const Pixel* const from =
            mask.colors.data() + static_cast<std::ptrdiff_t>(y - glyph.y) * mask.width + inside.left - glyph.x;
        blendRow(target.row(y) + inside.left, from, inside.width(),
                 [&](Bytes source, Bytes below) { return over(tinted(source, opacity), below); });
      }
      continue;
    }
    for (int y = inside.top; y < inside.bottom; ++y) {
      const std::uint8_t* const cover =
          mask.cover.data() + static_cast<std::ptrdiff_t>(y - glyph.y) * mask.width - glyph.x;
      Pixel* const row = target.row(y);
      for (int x = inside.left; x < inside.right; ++x) {
        const unsigned part = cover[x];
        if (part == 0) continue;
        const unsigned below = row[x];
        const unsigned rest = 255 - (color[3] * part + 127) / 255;
        Pixel pixel = 0;
        for (unsigned channel = 0; channel < 4; ++channel) {
          const unsigned old = below >> (channel * 8) & 255;
          pixel |= std::min(255U, (color[channel] * part + old * rest + 127) / 255) << (channel * 8);
        }
        row[x] = pixel;
      }
    }
  }
}

void setColor(cairo_t* cairo, Pixel pixel) {
  const double alpha = (pixel >> 24) / 255.0;
  const auto channel = [&](int shift) { return alpha > 0 ? (pixel >> shift & 255) / 255.0 / alpha : 0; };
  cairo_set_source_rgba(cairo, channel(16), channel(8), channel(0), alpha);
}

void roundedBox(cairo_t* cairo, Vector2 size, double radius) {
  if (radius <= 0) return cairo_rectangle(cairo, 0, 0, size.x, size.y);
  constexpr double QUARTER = std::numbers::pi / 2;
  cairo_arc(cairo, size.x - radius, radius, radius, -QUARTER, 0);
  cairo_arc(cairo, size.x - radius, size.y - radius, radius, 0, QUARTER);
  cairo_arc(cairo, radius, size.y - radius, radius, QUARTER, 2 * QUARTER);
  cairo_arc(cairo, radius, radius, radius, 2 * QUARTER, 3 * QUARTER);
  cairo_close_path(cairo);
}

// A nine-slice as a whole.
Bitmap assembled(const Picture& picture, Vector2 size, double unit) {
  constexpr double LONGEST = 4096;  // a larger one is stretched
  const auto side = [&](double length) { return static_cast<int>(std::lround(std::clamp(length, 1.0, LONGEST))); };
  Bitmap whole(side(size.x), side(size.y));
  for (const auto& [from, to] : cellsOf(picture, {double(whole.width), double(whole.height)}, unit)) {
    const PixelRect place{pixelAt(to.min.x), pixelAt(to.min.y), pixelAt(to.max.x), pixelAt(to.max.y)};
    if (place.isEmpty()) continue;
    drawing::Stretched rows(picture.bitmap, {from.min.x, from.max.x, place.width()},
                            {from.min.y, from.max.y, place.height()}, 0, place.width());
    for (int y = 0; y < place.height(); ++y) {
      std::copy_n(rows.row(y), place.width(), whole.row(place.top + y) + place.left);
    }
  }
  return whole;
}

// A turned or rounded one.
void paintShape(const Mark& mark, const PixelRect& area, Bitmap& target) {
  const drawing::Surface surface = surfaceOf(target);
  const drawing::Cairo owned = cairoOn(surface);
  cairo_t* const cairo = owned.get();
  cairo_rectangle(cairo, area.left, area.top, area.width(), area.height());
  cairo_clip(cairo);
  const Matrix& m = mark.matrix;
  const cairo_matrix_t matrix{m.xx, m.yx, m.xy, m.yy, m.x, m.y};
  cairo_set_matrix(cairo, &matrix);

  if (mark.kind == Mark::Kind::Box) {
    setColor(cairo, mark.color);
    if (mark.color != mark.bottomColor) {
      const drawing::Pattern fade(cairo_pattern_create_linear(0, 0, 0, mark.size.y));
      const auto stop = [&](double at, Pixel pixel) {
        const double alpha = std::max(1U, pixel >> 24) / 255.0;
        cairo_pattern_add_color_stop_rgba(fade.get(), at, (pixel >> 16 & 255) / 255.0 / alpha,
                                          (pixel >> 8 & 255) / 255.0 / alpha, (pixel & 255) / 255.0 / alpha,
                                          (pixel >> 24) / 255.0);
      };
      stop(0, mark.color);
      stop(1, mark.bottomColor);
      cairo_set_source(cairo, fade.get());
    }
    roundedBox(cairo, mark.size, mark.radius / m.scale());
    cairo_fill(cairo);
    return;
  }

  Bitmap changed;
  const Bitmap* picture = &mark.picture->bitmap;
  Rect part = mark.part;
  if (mark.sliceUnit > 0) {
    changed = assembled(*mark.picture, mark.size * m.scale(), mark.sliceUnit);
    picture = &changed;
    part = Rect(0, 0, changed.width, changed.height);
  }
  if (std::ranges::any_of(mark.tint, [](std::uint16_t factor) { return factor != 256; })) {
    if (picture != &changed) changed = *picture;
    const Lanes tint = tintOf(mark);
    blendRow(changed.pixels.data(), static_cast<int>(changed.pixels.size()),
             [&](Bytes source) { return tinted(source, tint); });
    picture = &changed;
  }
  const drawing::Surface source = surfaceOf(*picture);
  cairo_scale(cairo, mark.size.x / part.size().x, mark.size.y / part.size().y);
  cairo_set_source_surface(cairo, source.get(), -part.min.x, -part.min.y);
  cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD);
  cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_BILINEAR);
  cairo_rectangle(cairo, 0, 0, part.size().x, part.size().y);
  cairo_fill(cairo);
}

void paintMark(const Marks& marks, const Mark& mark, const PixelRect& area, Bitmap& target) {
  if (mark.kind == Mark::Kind::Text) {
    paintText(marks, mark, area, target);
  } else if (!mark.isStraight || mark.radius > 0) {
    paintShape(mark, area, target);
  } else if (mark.kind == Mark::Kind::Box) {
    paintBox(mark, area, target);
  } else {
    paintPicture(mark, area, target);
  }
}

// Draws it whole, then puts back what stood outside the turned boxes that cut it off.
void paintCutOff(const Marks& marks, const Mark& mark, const PixelRect& area, Bitmap& target) {
  Bitmap before(area.width(), area.height());
  for (int y = 0; y < before.height; ++y) {
    std::copy_n(target.row(area.top + y) + area.left, before.width, before.row(y));
  }
  paintMark(marks, mark, area, target);

  const drawing::Surface beforeSurface = surfaceOf(before);
  const drawing::Surface surface = surfaceOf(target);
  const drawing::Cairo owned = cairoOn(surface);
  cairo_t* const cairo = owned.get();
  cairo_rectangle(cairo, area.left, area.top, area.width(), area.height());
  cairo_clip(cairo);
  cairo_set_source_surface(cairo, beforeSurface.get(), area.left, area.top);
  cairo_set_operator(cairo, CAIRO_OPERATOR_SOURCE);
  cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
  for (const TurnedClip* clip = mark.clip.get(); clip; clip = clip->outer.get()) {
    cairo_rectangle(cairo, area.left, area.top, area.width(), area.height());
    cairo_new_sub_path(cairo);
    for (const Vector2 corner : {Vector2{}, {clip->size.x, 0}, clip->size, {0, clip->size.y}}) {
      const Vector2 at = clip->matrix.of(corner);
      cairo_line_to(cairo, at.x, at.y);
    }
    cairo_close_path(cairo);
    cairo_fill(cairo);
  }
}

}  // namespace

void paint(const Marks& marks, const PixelRect& area, Bitmap& target) {
  // What lies wholly below something opaque is not drawn at all.
  std::vector<const Mark*> visible;
  std::vector<PixelRect> covers;
  for (auto mark = marks.marks.rbegin(); mark != marks.marks.rend(); ++mark) {
    const PixelRect seen = cut(mark->seen, area);
    if (seen.isEmpty() || std::ranges::any_of(covers, [&](const PixelRect& cover) { return cover.contains(seen); }))
      continue;
    visible.push_back(&*mark);
    constexpr int WORTH_IT = 64 * 64;
    if (mark->isOpaque && seen.width() * seen.height() >= WORTH_IT) covers.push_back(seen);
  }
  if (std::ranges::none_of(covers, [&](const PixelRect& cover) { return cover.contains(area); })) {
    for (int y = area.top; y < area.bottom; ++y) std::fill_n(target.row(y) + area.left, area.width(), 0xFF000000);
  }
  for (auto mark = visible.rbegin(); mark != visible.rend(); ++mark) {
    const PixelRect seen = cut((*mark)->seen, area);
    (*mark)->clip ? paintCutOff(marks, **mark, seen, target) : paintMark(marks, **mark, seen, target);
  }
}

}  // namespace engine
