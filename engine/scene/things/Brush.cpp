#include "engine/scene/things/Brush.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>
#include <numbers>

#include "base/Utf8.h"
#include "drawing/FontFile.h"
#include "engine/text/Fonts.h"

namespace engine {

namespace {

using std::numbers::pi;

// Pictures are drawn in the background, several at a time: one reads the fonts.
drawing::GlyphMask glyphOf(std::string_view sign, double size) {
  static std::mutex reading;
  static Fonts fonts;
  static std::map<int, drawing::FontFile> files;
  const std::scoped_lock lock(reading);
  std::u32string characters;
  for (std::size_t at = 0; at < sign.size(); at += decodeUtf8(sign, at).size) characters += decodeUtf8(sign, at).value;
  const int font = fonts.covering(characters, Fonts::find({.weight = FontWeight::Black}), HanForms::Japanese);
  if (font == Fonts::NONE) return {};
  const drawing::FontFile& file = files.try_emplace(font, Fonts::file(font)).first->second;
  return file.mask(file.glyphOf(characters.front()), {.size = size});
}

}  // namespace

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
  cairo_arc(cairo, 0, 0, 1, 0, 2 * pi);
  cairo_restore(cairo);
  cairo_fill(cairo);
}

void Brush::star(double x, double y, double radius) {
  for (int i = 0; i < 10; ++i) {
    const double angle = i * pi / 5 - pi / 2;
    const double reach = i % 2 == 0 ? radius : radius * 0.45;
    cairo_line_to(cairo, x + reach * std::cos(angle), y + reach * std::sin(angle));
  }
  cairo_close_path(cairo);
  cairo_fill(cairo);
}

void Brush::line(Vector2 from, Vector2 to) {
  cairo_move_to(cairo, from.x, from.y);
  cairo_line_to(cairo, to.x, to.y);
  cairo_stroke(cairo);
}

void Brush::traceBox(double x, double y, double width, double height, double corner) {
  constexpr double QUARTER = pi / 2;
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

void Brush::sticker(std::string_view sign, Vector2 middle, double height, double turn) {
  constexpr int COPIES = 12;  // of the rim
  const double rim = 0.03 * height;
  double pixels = 1;  // for one unit
  double none = 0;
  cairo_user_to_device_distance(cairo, &none, &pixels);
  const drawing::GlyphMask glyph = glyphOf(sign, height * pixels * 0.85);
  if (glyph.colors.empty() && glyph.cover.empty()) return;
  drawing::Bitmap bitmap(glyph.width, glyph.height);
  if (glyph.colors.empty()) {
    std::ranges::transform(glyph.cover, bitmap.pixels.begin(),
                           [](std::uint8_t cover) { return std::uint32_t{cover} << 24; });
  } else {
    bitmap.pixels = glyph.colors;
  }
  const drawing::Surface picture = surfaceOf(bitmap);

  const drawing::Pattern ink(cairo_pattern_reference(cairo_get_source(cairo)));
  cairo_save(cairo);
  cairo_translate(cairo, middle.x, middle.y);
  cairo_rotate(cairo, turn);
  cairo_scale(cairo, 1 / pixels, 1 / pixels);
  cairo_translate(cairo, -glyph.width / 2.0, -glyph.height / 2.0);
  color({0, 0, 0}, 0.22);
  cairo_mask_surface(cairo, picture.get(), 0, rim * 2 * pixels);
  color({1, 1, 1});
  for (int i = 0; i < COPIES; ++i) {
    const double angle = i * 2 * pi / COPIES;
    cairo_mask_surface(cairo, picture.get(), std::cos(angle) * rim * pixels, std::sin(angle) * rim * pixels);
  }
  if (glyph.colors.empty()) {
    cairo_set_source(cairo, ink.get());
    cairo_mask_surface(cairo, picture.get(), 0, 0);
  } else {
    cairo_set_source_surface(cairo, picture.get(), 0, 0);
    cairo_paint(cairo);
  }
  cairo_restore(cairo);
}

void Brush::cover(const Cover& cover) {
  const std::string& kind = cover.pattern;
  color(cover.color);
  all();
  color(cover.second);
  if (kind == "plain") {
    box(0, 0.8, 1, 0.1);  // a ribbon, unless both colours are the same
  } else if (kind == "fade") {
    gradient(cover.color, cover.second);
    all();
  } else if (kind == "halves") {
    box(0.5, 0, 0.5, 1);
  } else if (kind == "patch") {
    box(0.3, 0.3, 0.4, 0.4, 0.06);
  } else if (kind == "stripes") {
    for (double x = 0.08; x < 1; x += 0.28) box(x, 0, 0.14, 1);
  } else if (kind == "hoops") {
    for (double y = 0.12; y < 1; y += 0.3) box(0, y, 1, 0.15);
  }
  for (int row = 0; row < 6; ++row) {
    for (int column = 0; column < 6; ++column) {
      const double x = column * 0.2 + (row % 2 == 0 ? 0 : 0.1);
      const double y = row * 0.2;
      if (kind == "dots") circle(x, y + 0.08, 0.045);
      if (kind == "stars") star(x, y + 0.08, 0.07);
      if (kind == "checks" && (row + column) % 2 == 0) box(column * 0.2, y, 0.2, 0.2);
      if (kind == "scales") {
        cairo_arc(cairo, x, y, 0.1, 0, pi);
        cairo_set_line_width(cairo, 0.03);
        cairo_stroke(cairo);
      }
    }
    if (kind == "zigzag" && row % 2 == 0) {
      for (int i = 0; i <= 10; ++i) cairo_line_to(cairo, i * 0.1, row * 0.2 + (i % 2 == 0 ? 0.1 : 0.22));
      cairo_set_line_width(cairo, 0.08);
      cairo_stroke(cairo);
    }
  }
}

}  // namespace engine
