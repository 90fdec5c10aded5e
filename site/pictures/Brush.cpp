#include "site/pictures/Brush.h"

#include <charconv>
#include <mutex>
#include <numbers>

#include "base/Utf8.h"
#include "drawing/FontFile.h"

namespace site {

Color colorOf(std::string_view hex) {
  unsigned value = 0;
  std::from_chars(hex.data() + 1, hex.data() + hex.size(), value, 16);
  return rgb(value >> 16 & 255, value >> 8 & 255, value & 255);
}

Color mixed(Color a, Color b, double share) {
  return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share};
}

void Brush::gradient(Color top, Color bottom, double from, double to) {
  const drawing::Pattern pattern(cairo_pattern_create_linear(0, from, 0, to));
  cairo_pattern_add_color_stop_rgb(pattern.get(), 0, top.r, top.g, top.b);
  cairo_pattern_add_color_stop_rgb(pattern.get(), 1, bottom.r, bottom.g, bottom.b);
  cairo_set_source(cairo, pattern.get());
}

void Brush::oval(double x, double y, double radiusX, double radiusY) {
  cairo_save(cairo);
  cairo_translate(cairo, x, y);
  cairo_scale(cairo, radiusX, radiusY);
  cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
  cairo_restore(cairo);
  cairo_fill(cairo);
}

void Brush::traceBox(double x, double y, double width, double height, double corner) {
  constexpr double QUARTER = std::numbers::pi / 2;
  corner = std::min({corner, width / 2, height / 2});
  cairo_new_sub_path(cairo);
  cairo_arc(cairo, x + width - corner, y + corner, corner, -QUARTER, 0);
  cairo_arc(cairo, x + width - corner, y + height - corner, corner, 0, QUARTER);
  cairo_arc(cairo, x + corner, y + height - corner, corner, QUARTER, 2 * QUARTER);
  cairo_arc(cairo, x + corner, y + corner, corner, 2 * QUARTER, 3 * QUARTER);
  cairo_close_path(cairo);
}

void Brush::box(double x, double y, double width, double height, double corner) {
  traceBox(x, y, width, height, corner);
  cairo_fill(cairo);
}

void Brush::trace(std::initializer_list<Vector2> corners) {
  cairo_new_path(cairo);
  for (const Vector2 corner : corners) cairo_line_to(cairo, corner.x, corner.y);
  cairo_close_path(cairo);
}

void Brush::shape(std::initializer_list<Vector2> corners) {
  trace(corners);
  cairo_fill(cairo);
}

void Brush::sticker(std::string_view emoji, Vector2 middle, double height, double turn) {
  static const drawing::FontFile FONT("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf");
  constexpr int COPIES = 12;  // of the rim
  const double rim = 0.03 * height;
  double pixels = 1;  // for one unit
  double none = 0;
  cairo_user_to_device_distance(cairo, &none, &pixels);
  static std::mutex reading;  // pictures are drawn in the background, several at a time
  drawing::GlyphMask glyph;
  {
    const std::scoped_lock lock(reading);
    glyph = FONT.mask(FONT.glyphOf(decodeUtf8(emoji).value), {.size = height * pixels * 0.85});
  }
  if (glyph.colors.empty()) return;
  drawing::Bitmap bitmap(glyph.width, glyph.height);
  bitmap.pixels = std::move(glyph.colors);
  const drawing::Surface picture = surfaceOf(bitmap);

  cairo_save(cairo);
  cairo_translate(cairo, middle.x, middle.y);
  cairo_rotate(cairo, turn);
  cairo_scale(cairo, 1 / pixels, 1 / pixels);
  cairo_translate(cairo, -glyph.width / 2.0, -glyph.height / 2.0);
  color({0, 0, 0}, 0.22);
  cairo_mask_surface(cairo, picture.get(), 0, rim * 2 * pixels);
  color({1, 1, 1});
  for (int i = 0; i < COPIES; ++i) {
    const double angle = i * 2 * std::numbers::pi / COPIES;
    cairo_mask_surface(cairo, picture.get(), std::cos(angle) * rim * pixels, std::sin(angle) * rim * pixels);
  }
  cairo_set_source_surface(cairo, picture.get(), 0, 0);
  cairo_paint(cairo);
  cairo_restore(cairo);
}

std::string paint(Size size, const std::string& seed, const std::function<void(Brush&)>& draw) {
  drawing::Bitmap picture(size.width, size.height);
  const drawing::Surface surface = surfaceOf(picture);
  const drawing::Cairo cairo = cairoOn(surface);
  cairo_scale(cairo.get(), size.height, size.height);
  std::seed_seq seeds(seed.begin(), seed.end());
  Brush brush{cairo.get(), static_cast<double>(size.width) / size.height, std::mt19937(seeds)};
  draw(brush);
  return encodePng(picture);
}

}  // namespace site
